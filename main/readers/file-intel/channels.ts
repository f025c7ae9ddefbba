import { readerRows } from '#bridge/readers.ts';
import { registerChannels } from '../../platform/register.ts';
import { progress } from './progress.ts';

export const setFileIntelMainWindow = progress.set;

const handlers = () => import('./handlers.ts');

export const setupFileIntelIPC = () =>
  registerChannels(readerRows.fileIntel, {
    'fileIntel:scanDir': async (request) => (await handlers()).scan(request),
    'fileIntel:selectDir': async (title) => (await handlers()).selectDirectory(title),
    'fileIntel:parseFile': async (request) => (await handlers()).parse(request),
    'fileIntel:batchAnalyze': async (request) => (await handlers()).batch(request),
    'fileIntel:pipeline': async (request) => (await handlers()).pipeline(request),
    'fileIntel:scanAndClassify': async (dirPath, fileTypes) =>
      (await handlers()).scanAndClassify(dirPath, fileTypes),
  });
