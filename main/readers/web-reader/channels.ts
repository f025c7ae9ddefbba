import { readerRows } from '#bridge/readers.ts';
import { registerChannels } from '../../platform/register.ts';

const requests = () => import('./requests.ts');

export const setupWebReaderIPC = () =>
  registerChannels(readerRows.webReader, {
    'webReader:read': async (request) => (await requests()).readRequested(request),
    'webReader:readBatch': async (list) => (await requests()).readMultiplePages(list),
    'webReader:readPreset': async (key) => (await requests()).readPreset(key),
    'webReader:listPresets': async () => (await import('./presets.ts')).listPresets(),
    'webReader:checkChanges': async (rule) => (await import('./changes.ts')).checkForChanges(rule),
    'webReader:extract': () => ({
      success: false,
      url: '',
      error: '安全限制: webReader:extract 已禁用，请使用 webReader:read 配合 selector',
    }),
  });
