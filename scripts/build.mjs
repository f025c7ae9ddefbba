// Page, back end and local service, side by side.
import { pathToFileURL } from 'node:url';
import { build as buildPage } from 'vite';
import { buildMain } from './build-main.mjs';
import { dist } from './set-up.mjs';

export async function build() {
  await Promise.all([
    buildPage({
      configFile: 'page/vite.config.ts',
      logLevel: 'warn',
      build: { outDir: `../${dist}/page` },
    }),
    buildMain(),
  ]);
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await build();
