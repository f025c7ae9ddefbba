import { browserLauncher } from './platform/browser/launcher.ts';
import { platform, usePlatform } from './platform/index.ts';
import { product } from './product.ts';
import { hookErrors, startFailed } from './shell/failures.ts';
import { writeLockFile } from './shell/lock-file.ts';
import { isDev } from './shell/main-window.ts';
import { logger } from './support/logger.ts';

// The browser takes longest to start, so it is asked for before the rest of the program is even read.

logger.info('App', 'Kiv Zidever starting', {
  pid: process.pid,
  platform: process.platform,
  version: product.version,
});
hookErrors();

const launcher = browserLauncher(product.productName, {
  accelerated: process.platform !== 'win32',
  tools: isDev(),
});
// What fails here fails again below, where there is a desktop to say so.
await launcher
  .claim()
  .then((first) => first && launcher.launch())
  .catch(() => {});

const { desktop } = await import('./desktop.ts');
usePlatform(desktop(launcher));
const { lifecycle } = platform;

try {
  if (await lifecycle.claimInstance()) {
    writeLockFile();
    // A failure shows when the program itself waits for the desktop.
    lifecycle.ready().catch(() => {});
    const { start } = await import('./index.ts');
    await start();
  } else {
    logger.warn('App', 'Another instance is already running — exiting');
    lifecycle.exit(0);
  }
} catch (error) {
  await startFailed(error);
}
