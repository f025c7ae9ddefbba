// Bundles the back end, its worker threads, the script that puts the bridge into the page, and the local service.
import { readdirSync, rmSync } from 'node:fs';
import { build } from 'esbuild';
import { dist } from './set-up.mjs';

const common = { bundle: true, logLevel: 'warning', sourcemap: 'linked', legalComments: 'none' };
const node = { ...common, platform: 'node', format: 'esm', target: 'node20', packages: 'external' };

/** Each worker thread runs a file of its own, and so do the scripts that other programs are given. */
const ownFiles = () =>
  readdirSync('main', { recursive: true })
    .map((name) => `main/${name.replaceAll('\\', '/')}`)
    .filter((path) => /\.(worker\.ts|cs|py)$/.test(path) && !path.includes('/testing/'));

/** One small file starts the browser: a dozen shared ones would take longer to open than to run. */
const programApart = {
  name: 'program-apart',
  setup: ({ onResolve }) =>
    onResolve({ filter: /^\.\/program\.ts$/ }, () => ({ path: './program.js', external: true })),
};

export async function buildMain() {
  rmSync(`${dist}/main`, { recursive: true, force: true });
  rmSync(`${dist}/local-service`, { recursive: true, force: true });
  await Promise.all([
    build({
      ...node,
      entryPoints: ['main/launch.ts'],
      outdir: `${dist}/main`,
      plugins: [programApart],
    }),
    build({
      ...node,
      entryPoints: ['main/program.ts', ...ownFiles()],
      // Its hundred files halt the back end while they are loaded; what is used of them is one small file.
      alias: { 'zod/mini': './node_modules/zod/mini/index.js' },
      loader: { '.cs': 'copy', '.py': 'copy' },
      outbase: 'main',
      outdir: `${dist}/main`,
      splitting: true,
    }),
    build({
      ...node,
      entryPoints: ['local-service/index.ts'],
      outdir: `${dist}/local-service`,
      // Libraries for files load with the first file that needs them.
      splitting: true,
    }),
    build({
      ...common,
      sourcemap: false,
      minify: true,
      format: 'iife',
      target: 'chrome140',
      entryPoints: ['page/zidever-bridge.ts'],
      outfile: `${dist}/main/zidever-bridge.js`,
    }),
  ]);
}

if (process.argv[1]?.endsWith('build-main.mjs')) await buildMain();
