import { browserLauncher } from './platform/browser/launcher.ts';
import { product } from './product.ts';
import { isDev } from './shell/main-window.ts';

// The browser takes longest to start, so it is asked for before the rest of the program is even read. This file is a
// bundle of its own: nothing in it may keep a state that the program has to know, but for the launcher.

const launcher = browserLauncher(product.productName, {
  accelerated: process.platform !== 'win32',
  tools: isDev(),
});
// What fails here fails again in the program, where there is a desktop to say so.
await launcher
  .claim()
  .then((first) => first && launcher.launch())
  .catch(() => {});

const { run } = await import('./program.ts');
await run(launcher);
