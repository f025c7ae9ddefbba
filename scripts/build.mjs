// Page, back end and local service, side by side.
import { pathToFileURL } from 'node:url';
import { build as buildPage } from 'vite';
import { buildMain } from './build-main.mjs';
import { dist } from './set-up.mjs';

export async function build() {
  const mode = process.env.NODE_ENV;
  await Promise.all([
    buildPage({
      configFile: 'page/vite.config.ts',
      logLevel: 'warn',
      build: { outDir: `../${dist}/page` },
    }),
    buildMain(),
  ]);
  // Building the page says "production" to this whole process; what runs next in it decides for itself.
  if (mode === undefined) delete process.env.NODE_ENV;
  else process.env.NODE_ENV = mode;
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await build();
