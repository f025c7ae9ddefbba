/*
 * Gives tests of the readers a desktop in memory with real files on disk. `useDesk` registers
 * hooks that rebuild the desktop, window, channels and folder before each test and remove them
 * afterwards, and it returns one object that those hooks keep refilling. Tests put a file into the
 * folder, then call a channel with its path.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { afterAll, afterEach, beforeEach } from 'vitest';
import type { ParsedFileData, ParseRequest } from '#bridge/records/readers.ts';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import type { MemoryWindow } from '../../platform/memory-window.ts';
import { stopWorkers } from '../../support/workers/run-worker.ts';
import { setFileIntelMainWindow, setupFileIntelIPC } from '../file-intel/channels.ts';
import { setupLocalDataReaderIPC, stopFolderWatches } from '../local-reader/channels.ts';

export const sample = (name: string): Buffer =>
  readFileSync(join(import.meta.dirname, 'files', name));

/** For each test of the file a fresh desktop with a window, a folder to read and the readers' channels. */
export function useDesk() {
  // Returned before the first hook has run, so read its fields through the object inside a test:
  // taken apart at the top of a file, they would still be undefined or empty.
  const desk = {
    desktop: undefined as unknown as MemoryPlatform,
    window: undefined as unknown as MemoryWindow,
    folder: '',
    call: <Result>(channel: string, ...args: unknown[]) =>
      desk.desktop.call(channel, ...args) as Promise<Result>,
    /** Writes a file into the folder, by default the sample of that name, and answers its path. */
    put: (name: string, content: string | Uint8Array = sample(name)): string => {
      const path = join(desk.folder, name);
      // A name may carry folders, such as "a/b.txt".
      mkdirSync(dirname(path), { recursive: true });
      writeFileSync(path, content);
      return path;
    },
    parse: (filePath: string, more: Partial<ParseRequest> = {}) =>
      desk.call<ParsedFileData>('fileIntel:parseFile', { filePath, ...more }),
  };
  beforeEach(() => {
    desk.desktop = memoryPlatform();
    const { platform, windows } = desk.desktop;
    usePlatform(platform);
    setupFileIntelIPC();
    setupLocalDataReaderIPC();
    platform.windows.open({ width: 800, height: 600 } as MemoryWindow['options']);
    desk.window = windows[0]!;
    setFileIntelMainWindow(desk.window);
    desk.folder = join(platform.folders.desktop, '资料');
    mkdirSync(desk.folder);
  });
  afterEach(async () => {
    // The watches have to end before the folder they look at is deleted.
    await stopFolderWatches();
    rmSync(desk.desktop.root, { recursive: true });
  });
  afterAll(stopWorkers);
  return desk;
}
