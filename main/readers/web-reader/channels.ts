/*
 * Ties the web reader's channels to the functions that do the work. Arguments pass through as they
 * come, since the modules behind check their shape. `webReader:extract` loads nothing and answers
 * with a fixed failure.
 */
import { readerRows, unlistedReaderRows } from '#bridge/readers.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything } from '../../support/values/checked.ts';

/**
 * Loaded at the first call rather than at start-up; later calls get the same module.
 */
const requests = () => import('./requests.ts');

export const setupWebReaderIPC = () =>
  registerChannels(
    { ...readerRows.webReader, ...unlistedReaderRows },
    {
      'webReader:read': withArgs([anything], async (request) =>
        (await requests()).readRequested(request),
      ),
      'webReader:readBatch': withArgs([anything], async (list) =>
        (await requests()).readMultiplePages(list),
      ),
      'webReader:readPreset': withArgs([anything], async (key) =>
        (await requests()).readPreset(key),
      ),
      'webReader:listPresets': noArgs(async () => (await import('./presets.ts')).listPresets()),
      'webReader:checkChanges': withArgs([anything], async (rule) =>
        (await import('./changes.ts')).checkForChanges(rule),
      ),
      'webReader:extract': noArgs(() => ({
        success: false,
        url: '',
        error: '安全限制: webReader:extract 已禁用，请使用 webReader:read 配合 selector',
      })),
    },
  );
