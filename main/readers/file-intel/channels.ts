/*
 * Ties the fileIntel channels to their handlers, which are loaded only when a channel is first
 * called. Registering therefore costs little at the start. Arguments pass through as anything, so
 * nothing about their form is settled here and a handler must expect any value.
 */
import { readerRows } from '#bridge/readers.ts';
import { registerChannels, withArgs } from '../../platform/register.ts';
import { anything } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';

export const setFileIntelMainWindow = mainPage.set;

/**
 * Later calls get the same module again, as an import is evaluated once.
 */
const handlers = () => import('./handlers.ts');

export const setupFileIntelIPC = () =>
  registerChannels(readerRows.fileIntel, {
    'fileIntel:scanDir': withArgs([anything], async (request) => (await handlers()).scan(request)),
    'fileIntel:selectDir': withArgs([anything], async (title) =>
      (await handlers()).selectDirectory(title),
    ),
    'fileIntel:parseFile': withArgs([anything], async (request) =>
      (await handlers()).parse(request),
    ),
    'fileIntel:batchAnalyze': withArgs([anything], async (request) =>
      (await handlers()).batch(request),
    ),
    'fileIntel:pipeline': withArgs([anything], async (request) =>
      (await handlers()).pipeline(request),
    ),
    'fileIntel:scanAndClassify': withArgs([anything, anything], async (dirPath, fileTypes) =>
      (await handlers()).scanAndClassify(dirPath, fileTypes),
    ),
  });
