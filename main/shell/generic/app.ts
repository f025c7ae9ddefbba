/*
 * Tells the page about the program and works the buttons of the main window, which is looked up
 * anew at each call; without one the window functions do nothing.
 */
import type { AppInfo } from '#bridge/shell.ts';
import { platform } from '../../platform/index.ts';
import { dataDir } from '../../support/files/data-dir.ts';
import { isDev, mainWindow } from '../main-window.ts';

export function appInfo(): AppInfo {
  const { userData, documents, temp } = platform.folders;
  return {
    version: platform.app.version,
    name: platform.app.name,
    platform: process.platform as AppInfo['platform'],
    arch: process.arch,
    isDev: isDev(),
    paths: { userData, documents, dataDir: dataDir(), temp },
  };
}

export const minimizeWindow = (): void => mainWindow()?.minimize();
export const closeWindow = (): void => mainWindow()?.close();

export async function maximizeWindow(): Promise<void> {
  const window = mainWindow();
  // One button for both directions. Without a window the state is undefined, which leads to the
  // second branch, where nothing happens either.
  if ((await window?.state()) === 'maximized') window?.restore();
  else window?.maximize();
}
