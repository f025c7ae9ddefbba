/*
 * Starts the program with the given launcher and makes sure that only one instance goes on. Errors
 * are hooked before the platform is put in place, and the instance is claimed before the lock file
 * is written. An instance that loses the claim exits with 0, and what fails after that point goes
 * to startFailed.
 */
import { desktop } from './desktop.ts';
import { platform, usePlatform } from './platform/index.ts';
import type { Launcher } from './platform/browser/launcher.ts';
import { product } from './product.ts';
import { hookErrors, startFailed } from './shell/failures.ts';
import { writeLockFile } from './shell/lock-file.ts';
import { logger } from './support/logger.ts';

/** The program, while its browser starts. */
export async function run(launcher: Launcher): Promise<void> {
  logger.info('App', 'Kiv Zidever starting', {
    pid: process.pid,
    platform: process.platform,
    version: product.version,
  });
  hookErrors();
  usePlatform(desktop(launcher));
  // Read after usePlatform, which decides what platform holds.
  const { lifecycle } = platform;
  try {
    if (await lifecycle.claimInstance()) {
      writeLockFile();
      // A failure shows when the program itself waits for the desktop.
      lifecycle.ready().catch(() => {});
      // Loaded only here, so an instance that is about to exit never loads the rest.
      const { start } = await import('./index.ts');
      await start();
    } else {
      logger.warn('App', 'Another instance is already running — exiting');
      lifecycle.exit(0);
    }
  } catch (error) {
    await startFailed(error);
  }
}
