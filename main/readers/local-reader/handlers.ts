/*
 * Turns the unchecked values from the channels into typed requests for read.ts and watch.ts, and
 * sends what a watch finds to the windows.
 */
import * as z from 'zod/mini';
import { platform } from '../../platform/index.ts';
import { checked, checkedText } from '../../support/values/checked.ts';
import { answer, headerRow, limit, text, texts } from '../requests.ts';
import { failedRead, readDirectory, readLocalFile } from './read.ts';
import { startWatchDirectory, stopWatchDirectory } from './watch.ts';

export { readBytes } from './read.ts';
export { stopAllWatches } from './watch.ts';

const readRequest = z.object({
  filePath: text,
  fileTypes: texts,
  dialogTitle: text,
  sheetName: text,
  headerRow,
  maxChars: limit,
});
const watchRequest = z.object({ dirPath: z.string(), fileTypes: texts, intervalSeconds: limit });

/**
 * A bare string is taken as the path. Null or undefined becomes an empty request, which makes
 * readLocalFile ask the user for a file.
 */
export const read = (request: unknown) =>
  answer(
    readRequest,
    readLocalFile,
    failedRead,
  )(typeof request === 'string' ? { filePath: request } : (request ?? {}));

export const readFolder = (dirPath: unknown, fileTypes: unknown) =>
  readDirectory(checkedText(dirPath), checked(texts, fileTypes));

export function watch(value: unknown) {
  const request = checked(watchRequest, value);
  return startWatchDirectory(request, (files) => {
    // The windows are asked for at each report, so the list is not the one from when the watch
    // began.
    for (const window of platform.windows.all()) {
      window.send('localReader:newFiles', { dirPath: request.dirPath, files });
    }
  });
}

export const unwatch = (dirPath: unknown) => stopWatchDirectory(checkedText(dirPath));
