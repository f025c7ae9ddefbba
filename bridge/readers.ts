import { call, event, later } from './contract.ts';

export const readerRows = {
  webReader: {
    read: later(call('webReader:read')<(req: unknown) => unknown>()),
    readBatch: later(call('webReader:readBatch')<(requests: unknown) => unknown>()),
    readPreset: later(call('webReader:readPreset')<(sourceKey: string) => unknown>()),
    listPresets: later(call('webReader:listPresets')<() => unknown>()),
    checkChanges: later(call('webReader:checkChanges')<(rule: unknown) => unknown>()),
  },
  localReader: {
    read: later(call('localReader:read')<(req: unknown) => unknown>()),
    readDirectory: later(
      call('localReader:readDirectory')<(dirPath: string, fileTypes?: string[]) => unknown>(),
    ),
    selectAndRead: later(call('localReader:selectAndRead')<(fileTypes?: string[]) => unknown>()),
    supportedTypes: later(call('localReader:supportedTypes')<() => unknown>()),
    watchDir: later(call('localReader:watchDir')<(req: unknown) => unknown>()),
    unwatchDir: later(call('localReader:unwatchDir')<(dirPath: string) => unknown>()),
    onNewFiles: event('localReader:newFiles')<unknown>(),
  },
  fileIntel: {
    scanDir: later(call('fileIntel:scanDir')<(req: unknown) => unknown>()),
    selectDir: later(call('fileIntel:selectDir')<(title?: string) => unknown>()),
    parseFile: later(call('fileIntel:parseFile')<(req: unknown) => unknown>()),
    batchAnalyze: later(call('fileIntel:batchAnalyze')<(req: unknown) => unknown>()),
    pipeline: later(call('fileIntel:pipeline')<(req: unknown) => unknown>()),
    scanAndClassify: later(
      call('fileIntel:scanAndClassify')<(dirPath: string, fileTypes?: string[]) => unknown>(),
    ),
    onBatchProgress: event('fileIntel:batchProgress')<unknown>(),
    onPipelineProgress: event('fileIntel:pipelineProgress')<unknown>(),
  },
};
