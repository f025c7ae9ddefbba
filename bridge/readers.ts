import { call, event } from './contract.ts';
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
import type {
  ChangeCheckResult,
  ChangeRule,
  PresetSourceInfo,
  WebReadRequest,
  WebReadResult,
} from './records/web-reader.ts';

export const readerRows = {
  webReader: {
    read: call('webReader:read')<(req: WebReadRequest) => WebReadResult>(),
    readBatch: call('webReader:readBatch')<(requests: WebReadRequest[]) => WebReadResult[]>(),
    readPreset: call('webReader:readPreset')<(sourceKey: string) => WebReadResult[]>(),
    listPresets: call('webReader:listPresets')<() => PresetSourceInfo[]>(),
    checkChanges: call('webReader:checkChanges')<(rule: ChangeRule) => ChangeCheckResult>(),
  },
  localReader: {
    read: call('localReader:read')<(req?: LocalReadRequest | string) => LocalReadResult>(),
    /** For a file that the page holds and that has no path here. */
    readBytes:
      call('localReader:readBytes')<
        (fileName: string, bytes: Uint8Array, maxChars?: number) => LocalReadResult
      >(),
    readDirectory: call('localReader:readDirectory')<
      (dirPath: string, fileTypes?: string[]) => LocalReadResult[]
    >(),
    selectAndRead: call('localReader:selectAndRead')<(fileTypes?: string[]) => LocalReadResult>(),
    supportedTypes: call('localReader:supportedTypes')<() => SupportedTypes>(),
    watchDir: call('localReader:watchDir')<(req: WatchDirRequest) => WatchDirStatus>(),
    unwatchDir: call('localReader:unwatchDir')<(dirPath: string) => WatchDirStatus>(),
    onNewFiles: event('localReader:newFiles')<NewFilesEvent>(),
  },
  /** Files that the page holds for a question, over a restart. Numbers are those of `zideverFiles`. */
  attachments: {
    /** A sealed note of each file's place, with which it is found again; null where it has none. */
    note: call('attachments:note')<(files: number) => (string | null)[]>(),
    /** Puts the files that are unchanged into the field, and says which. */
    find: call('attachments:find')<(field: number, notes: string[]) => boolean[]>(),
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

/** Answered too, with a refusal, but no member of the page's bridge: no script of a caller runs in a page. */
export const unlistedReaderRows = {
  extract: call('webReader:extract')<() => WebReadResult>(),
};
