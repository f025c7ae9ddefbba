/*
 * Registers the local reader's channels and hands each call, once its arguments are checked, to
 * handlers.ts, which is imported at the first call that needs it. The supported types are answered
 * from here, without that import.
 */
import { readerRows } from '#bridge/readers.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isBytes, isNumber, isText, optional } from '../../support/values/checked.ts';
import { ALL_SUPPORTED_EXTENSIONS, FILE_TYPE_MAP } from './supported-types.ts';

/**
 * Holds the promise and not the module, so calls that come while the import is still running share
 * it.
 */
let loaded: Promise<typeof import('./handlers.ts')> | undefined;
const handlers = () => (loaded ??= import('./handlers.ts'));

export const setupLocalDataReaderIPC = () =>
  registerChannels(readerRows.localReader, {
    'localReader:read': withArgs([anything], async (request) => (await handlers()).read(request)),
    'localReader:readBytes': withArgs(
      [isText, isBytes, optional(isNumber)],
      async (fileName, bytes, maxChars) => (await handlers()).readBytes(fileName, bytes, maxChars),
    ),
    'localReader:readDirectory': withArgs([anything, anything], async (dirPath, fileTypes) =>
      (await handlers()).readFolder(dirPath, fileTypes),
    ),
    'localReader:selectAndRead': withArgs([anything], async (fileTypes) =>
      (await handlers()).read({ fileTypes }),
    ),
    'localReader:supportedTypes': noArgs(() => ({
      extensions: ALL_SUPPORTED_EXTENSIONS,
      types: FILE_TYPE_MAP,
    })),
    'localReader:watchDir': withArgs([anything], async (request) =>
      (await handlers()).watch(request),
    ),
    'localReader:unwatchDir': withArgs([anything], async (dirPath) =>
      (await handlers()).unwatch(dirPath),
    ),
  });

/**
 * Awaiting undefined gives undefined: if no channel ever needed the handlers, this ends without
 * importing them just to stop nothing.
 */
export const stopFolderWatches = async (): Promise<void> => (await loaded)?.stopAllWatches();
