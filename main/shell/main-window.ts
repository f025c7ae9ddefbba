import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { platform, type AppWindow } from '../platform/index.ts';

export type WindowSetter = (window: AppWindow | undefined) => void;

export const MAIN_WINDOW_TITLE = 'Kiv Zidever — AI 专业服务';

let current: AppWindow | undefined;
const holders: WindowSetter[] = [];

/** Nothing before it is created and after it has closed. */
export const mainWindow = (): AppWindow | undefined => current;

/** In development the page comes from this server, with reload and the developer tools. */
export const devServerUrl = (): string => process.env['KIV_DEV_SERVER_URL'] ?? '';
export const isDev = (): boolean => devServerUrl() !== '';

/** Hands a component the main window: the present one and each that takes its place. */
export function handWindowTo(...setters: WindowSetter[]): void {
  for (const set of setters) {
    holders.push(set);
    set(current);
  }
}

export function getIconPath(): string | undefined {
  const folder = join(import.meta.dirname, '..', '..', 'build');
  return ['icon.png', 'icon.ico']
    .map((name) => join(folder, name))
    .find((path) => existsSync(path));
}

export function createWindow(): void {
  const window = platform.windows.open({
    path: '/index.html',
    title: MAIN_WINDOW_TITLE,
    width: 1440,
    height: 900,
    minWidth: 1024,
    minHeight: 680,
    background: '#0a0a0f',
    icon: getIconPath(),
  });
  current = window;
  for (const set of holders) set(window);
  window.onClosed(() => {
    if (current !== window) return;
    current = undefined;
    for (const set of holders) set(undefined);
  });
}

/** So long the page may take to leave; one that hangs holds nobody up. */
const LEAVE_MS = 1000;

/** Answers when it has gone. What the page stores as it leaves, such as half an answer, has come by then. */
export async function closeMainWindow(): Promise<void> {
  const window = current;
  if (!window) return;
  const gone = new Promise<void>((resolve) => void window.onClosed(resolve));
  window.close();
  await Promise.race([gone, wait(LEAVE_MS, undefined, { ref: false })]);
}

/** Brings it to the front, wherever it was. */
export async function focusMainWindow(): Promise<void> {
  const window = current;
  if ((await window?.state()) === 'minimized') window?.restore();
  window?.focus();
}
