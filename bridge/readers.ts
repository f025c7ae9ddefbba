import { call, event, later } from './contract.ts';
import type {
  BatchAnalyzeRequest,
  BatchAnalyzeResult,
  BatchProgress,
  ClassifiedScan,
  FileIntelPipelineProgress,
  FileIntelPipelineRequest,
  FileIntelPipelineResult,
  LocalReadRequest,
  LocalReadResult,
  NewFilesEvent,
  ParsedFileData,
  ParseRequest,
  ScanRequest,
  ScanResult,
  SupportedTypes,
  WatchDirRequest,
  WatchDirStatus,
} from './records/readers.ts';

export const readerRows = {
  webReader: {
    read: later(call('webReader:read')<(req: unknown) => unknown>()),
    readBatch: later(call('webReader:readBatch')<(requests: unknown) => unknown>()),
    readPreset: later(call('webReader:readPreset')<(sourceKey: string) => unknown>()),
    listPresets: later(call('webReader:listPresets')<() => unknown>()),
    checkChanges: later(call('webReader:checkChanges')<(rule: unknown) => unknown>()),
  },
  localReader: {
    read: call('localReader:read')<(req?: LocalReadRequest | string) => LocalReadResult>(),
    readDirectory: call('localReader:readDirectory')<
      (dirPath: string, fileTypes?: string[]) => LocalReadResult[]
    >(),
    selectAndRead: call('localReader:selectAndRead')<(fileTypes?: string[]) => LocalReadResult>(),
    supportedTypes: call('localReader:supportedTypes')<() => SupportedTypes>(),
    watchDir: call('localReader:watchDir')<(req: WatchDirRequest) => WatchDirStatus>(),
    unwatchDir: call('localReader:unwatchDir')<(dirPath: string) => WatchDirStatus>(),
    onNewFiles: event('localReader:newFiles')<NewFilesEvent>(),
  },
  fileIntel: {
    scanDir: call('fileIntel:scanDir')<(req: ScanRequest) => ScanResult>(),
    selectDir: call('fileIntel:selectDir')<(title?: string) => string | null>(),
    parseFile: call('fileIntel:parseFile')<(req: ParseRequest) => ParsedFileData>(),
    batchAnalyze:
      call('fileIntel:batchAnalyze')<(req: BatchAnalyzeRequest) => BatchAnalyzeResult>(),
    pipeline:
      call('fileIntel:pipeline')<(req: FileIntelPipelineRequest) => FileIntelPipelineResult>(),
    scanAndClassify: call('fileIntel:scanAndClassify')<
      (dirPath: string, fileTypes?: string[]) => ClassifiedScan
    >(),
    onBatchProgress: event('fileIntel:batchProgress')<BatchProgress>(),
    onPipelineProgress: event('fileIntel:pipelineProgress')<FileIntelPipelineProgress>(),
  },
};
