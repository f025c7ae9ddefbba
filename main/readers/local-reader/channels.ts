import { readerRows } from '#bridge/readers.ts';
import { registerChannels } from '../../platform/register.ts';
import { ALL_SUPPORTED_EXTENSIONS, FILE_TYPE_MAP } from './supported-types.ts';

let loaded: Promise<typeof import('./handlers.ts')> | undefined;
const handlers = () => (loaded ??= import('./handlers.ts'));

export const setupLocalDataReaderIPC = () =>
  registerChannels(readerRows.localReader, {
    'localReader:read': async (request) => (await handlers()).read(request),
    'localReader:readDirectory': async (dirPath, fileTypes) =>
      (await handlers()).readFolder(dirPath, fileTypes),
    'localReader:selectAndRead': async (fileTypes) => (await handlers()).read({ fileTypes }),
    'localReader:supportedTypes': () => ({
      extensions: ALL_SUPPORTED_EXTENSIONS,
      types: FILE_TYPE_MAP,
    }),
    'localReader:watchDir': async (request) => (await handlers()).watch(request),
    'localReader:unwatchDir': async (dirPath) => (await handlers()).unwatch(dirPath),
  });

export const stopFolderWatches = async (): Promise<void> => (await loaded)?.stopAllWatches();
