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
    read: later(call('localReader:read')<(req?: LocalReadRequest | string) => LocalReadResult>()),
    readDirectory: later(
      call('localReader:readDirectory')<
        (dirPath: string, fileTypes?: string[]) => LocalReadResult[]
      >(),
    ),
    selectAndRead: later(
      call('localReader:selectAndRead')<(fileTypes?: string[]) => LocalReadResult>(),
    ),
    supportedTypes: later(call('localReader:supportedTypes')<() => SupportedTypes>()),
    watchDir: later(call('localReader:watchDir')<(req: WatchDirRequest) => WatchDirStatus>()),
    unwatchDir: later(call('localReader:unwatchDir')<(dirPath: string) => WatchDirStatus>()),
    onNewFiles: event('localReader:newFiles')<NewFilesEvent>(),
  },
  fileIntel: {
    scanDir: later(call('fileIntel:scanDir')<(req: ScanRequest) => ScanResult>()),
    selectDir: later(call('fileIntel:selectDir')<(title?: string) => string | null>()),
    parseFile: later(call('fileIntel:parseFile')<(req: ParseRequest) => ParsedFileData>()),
    batchAnalyze: later(
      call('fileIntel:batchAnalyze')<(req: BatchAnalyzeRequest) => BatchAnalyzeResult>(),
    ),
    pipeline: later(
      call('fileIntel:pipeline')<(req: FileIntelPipelineRequest) => FileIntelPipelineResult>(),
    ),
    scanAndClassify: later(
      call('fileIntel:scanAndClassify')<
        (dirPath: string, fileTypes?: string[]) => ClassifiedScan
      >(),
    ),
    onBatchProgress: event('fileIntel:batchProgress')<BatchProgress>(),
    onPipelineProgress: event('fileIntel:pipelineProgress')<FileIntelPipelineProgress>(),
  },
};
