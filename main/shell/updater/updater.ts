/*
 * Carries what the platform's updater reports to the main page as 'update:status' messages, and
 * installs a package once it has been downloaded. setupAutoUpdater subscribes to the updater's
 * events and starts two timers, so what a check finds arrives through those events and not through
 * the call that asked for it. A finished download leads to install, which may still turn the
 * package down or put it off. The timer handles are kept at module level for cleanupAutoUpdater to
 * clear.
 */
import { resolve } from 'node:path';
import type { UpdateStatus } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { errorMessage } from '../../support/error-message.ts';
import { isPathAllowed } from '../../support/guards.ts';
import { logger } from '../../support/logger.ts';
import { mainPage } from '../../support/page-link.ts';
import { isDev } from '../main-window.ts';
import { mayQuit } from './may-quit.ts';

const FIRST_CHECK_MS = 10_000;
const CHECK_MS = 30 * 60_000;
const REFUSED = '安装包安全校验失败';

export const setUpdaterMainWindow = mainPage.set;

type Status = UpdateStatus['status'];
/**
 * The fields that belong to one status, so that a call can't mix them. The status itself is left
 * out because sendUpdateStatus adds it.
 */
type FactsOf<Of extends Status> = Omit<Extract<UpdateStatus, { status: Of }>, 'status'>;

const sendUpdateStatus = <Of extends Status>(status: Of, data: FactsOf<Of>): void =>
  mainPage.send('update:status', { status, ...data } as unknown as UpdateStatus);

/** Found updates are only offered: the page says when to fetch one. */
export async function checkForUpdates(): Promise<void> {
  try {
    await platform.updates.check();
  } catch (error) {
    logger.warn('AutoUpdater', 'Manual check failed:', errorMessage(error));
    // An empty message gives way to the fixed text, as || also passes over ''. The error goes no
    // further: the caller's promise resolves even after a failed check.
    sendUpdateStatus('error', { error: errorMessage(error) || '检查更新失败' });
  }
}

export async function downloadUpdate(): Promise<void> {
  try {
    await platform.updates.download();
  } catch (error) {
    logger.warn('AutoUpdater', 'Download failed:', errorMessage(error));
    sendUpdateStatus('error', { error: errorMessage(error) || '下载更新失败' });
  }
}

const pause = (ms: number): Promise<void> =>
  new Promise((done) => {
    setTimeout(done, ms);
  });

const INSTALLER_PAUSE_MS = 1500;
const PAUSE_MS = 2000;

/** A package for the Windows Installer may only lie where downloads of ours do. */
function isInPlace(path: string): boolean {
  const { temp, userData } = platform.folders;
  // Both must hold: even in the right folder, a path like 'a&b.msi' is refused.
  return isPathAllowed(path, [temp, userData]) && !/[;&|`$]/.test(path);
}

async function install({ version, file }: { version: string; file: string }): Promise<void> {
  logger.info('AutoUpdater', 'Update downloaded:', version);
  const forWindowsInstaller = file.endsWith('.msi');
  if (forWindowsInstaller && !isInPlace(resolve(file))) {
    logger.error('AutoUpdater', '安全校验失败，跳过 MSI 安装:', file);
    sendUpdateStatus('error', { error: REFUSED });
    return;
  }
  if (!(await mayQuit())) {
    // It is offered again; the package is there already.
    sendUpdateStatus('available', { version });
    return;
  }
  // The page is told before the pause, since quitAndInstall ends the program: 1.5 seconds remain
  // for an .msi, 2 for other packages.
  sendUpdateStatus('installing', { version });
  await pause(forWindowsInstaller ? INSTALLER_PAUSE_MS : PAUSE_MS);
  // It looks at the package once more, waits for our end, and starts the program again.
  platform.updates.quitAndInstall();
}

const reportError = (message: string): void => {
  logger.error('AutoUpdater', 'Error:', message);
  sendUpdateStatus('error', { error: message });
};

let autoUpdateInitTimer: NodeJS.Timeout | undefined;
let autoUpdateInterval: NodeJS.Timeout | undefined;

/** Nobody asked for these checks, so nobody hears when one fails: the machine may simply be offline. */
const checkQuietly = (which: string) => (): void => {
  platform.updates.check().catch((error: unknown) => {
    logger.warn('AutoUpdater', `${which} check failed:`, errorMessage(error));
  });
};

export function setupAutoUpdater(): void {
  if (isDev()) {
    logger.info('AutoUpdater', 'Skipped in dev mode');
    return;
  }
  const { updates } = platform;
  updates.onAvailable((version) => {
    logger.info('AutoUpdater', 'Update available:', version);
    sendUpdateStatus('available', { version });
  });
  updates.onProgress(({ percent, ...figures }) =>
    sendUpdateStatus('downloading', { progress: Math.round(percent), ...figures }),
  );
  updates.onDownloaded((update) => {
    // Nothing awaits this handler, so a rejected install has to be caught here to reach the page.
    install(update).catch((error: unknown) => reportError(errorMessage(error)));
  });
  updates.onNone(() => logger.info('AutoUpdater', 'No update available'));
  updates.onError(reportError);
  autoUpdateInterval = setInterval(checkQuietly('Periodic'), CHECK_MS);
  autoUpdateInitTimer = setTimeout(checkQuietly('Initial'), FIRST_CHECK_MS);
}

export function cleanupAutoUpdater(): void {
  // Clearing undefined does nothing, so this may also run when the setup was skipped.
  clearTimeout(autoUpdateInitTimer);
  clearInterval(autoUpdateInterval);
}
