import { desktop } from './desktop.ts';
import { platform, usePlatform } from './platform/index.ts';
import { hookErrors, startFailed } from './shell/failures.ts';
import { writeLockFile } from './shell/lock-file.ts';
import { logger } from './support/logger.ts';

// The browser takes longest to start, so it is asked for before the rest of the program is even read.

usePlatform(desktop());
const { app, lifecycle } = platform;
logger.info('App', 'Kiv Zidever starting', {
  pid: process.pid,
  platform: process.platform,
  version: app.version,
});
hookErrors();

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
