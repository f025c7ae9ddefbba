/** One row of a table: column name to the cell's text. A column without a name is `col` and its index. */
export type TableRow = Record<string, string>;

export type FileType = 'excel' | 'csv' | 'word' | 'pdf' | 'text' | 'image' | 'ppt' | 'other';

export interface ScanRequest {
  dirPath: string;
  /** Extensions, with or without the dot, in either letter case. */
  fileTypes?: string[];
  maxFiles?: number;
  /** The folder itself is level 0. */
  maxDepth?: number;
  recursive?: boolean;
}

export interface FileInfo {
  name: string;
  path: string;
  ext: string;
  type: FileType;
  sizeBytes: number;
  sizeHuman: string;
  lastModified: string;
  created: string;
  isDirectory: boolean;
}

export interface ScanResult {
  success: boolean;
  dirPath: string;
  /** Newest first. */
  files: FileInfo[];
  totalFiles: number;
  totalSize: number;
  totalSizeHuman: string;
  typeSummary: Partial<Record<FileType, number>>;
  /** The folder holds more matching files than `maxFiles`. */
  truncated?: boolean;
  /** Folders in it whose files aren't listed. */
  foldersLeftOut?: number;
  scanTimeMs: number;
  error?: string;
}

export interface ClassifiedScan {
  scan: ScanResult;
  classified: Partial<Record<FileType, FileInfo[]>>;
}

export interface ParseRequest {
  filePath: string;
  /** 500,000 when not given; `Infinity` keeps everything. */
  maxChars?: number;
  sheetName?: string;
  /** Counted from 1. Without it the header is found, also below titles and in two lines. */
  headerRow?: number;
}

export interface TableOrigin {
  sheet?: string;
  /** What its amounts are counted in, where a title says so: 万元. */
  unit?: string;
  /** What stands above its header. */
  titles?: string[];
}

export interface ParsedFileData {
  success: boolean;
  filePath: string;
  fileName: string;
  fileType: FileType | 'unknown';
  text: string;
  tables?: TableRow[][];
  /** Each table's column names in the file's order. A row can't keep it: keys such as `2024` move to the front. */
  columns?: string[][];
  /** Of each table. */
  origins?: TableOrigin[];
  sections?: { heading: string; content: string }[];
  pages?: { pageNum: number; text: string }[];
  /** The file holds more than `text` and `tables`: `maxChars` cut them. */
  truncated?: boolean;
  /** What whoever merges the tables has to know. */
  notes?: string[];
  meta: {
    sizeBytes: number;
    lastModified: string;
    wordCount: number;
    charCount: number;
    sheets?: string[];
    pageCount?: number;
  };
  error?: string;
  parseTimeMs: number;
}

export interface BatchAnalyzeRequest {
  dirPath: string;
  fileTypes?: string[];
  maxFiles?: number;
  /** `classify` and `custom` add a content class, `extract` the key data; any other gives summaries only. */
  operation?: string;
  /** Agents send one; the analysis is by rules and doesn't read it. */
  prompt?: string;
}

export interface ExtractedKeyData {
  wordCount: number;
  charCount: number;
  fileType: ParsedFileData['fileType'];
  tableCount?: number;
  totalRows?: number;
  columnHeaders?: string[];
  pageCount?: number;
  sheets?: string[];
  sectionHeadings?: string[];
  amounts?: string[];
  dates?: string[];
}

export interface BatchItem {
  filePath: string;
  fileName: string;
  fileType: FileType;
  sizeBytes: number;
  status: 'processing' | 'done' | 'error';
  summary?: string;
  classification?: string;
  extractedData?: ExtractedKeyData;
  /** Only the start of the file was analysed; the counts are those of that part. */
  truncated?: boolean;
  error?: string;
}

export interface BatchAnalyzeResult {
  success: boolean;
  dirPath: string;
  totalFiles: number;
  processedFiles: number;
  results: BatchItem[];
  /** The folder holds more matching files than `maxFiles`. */
  truncated?: boolean;
  /** Folders in it whose files aren't listed. */
  foldersLeftOut?: number;
  totalTimeMs: number;
  error?: string;
}

export interface BatchProgress {
  current: number;
  total: number;
  file: string;
  status: BatchItem['status'];
}

interface FileIntelPipelineStep {
  /** `read`, `filter`, `transform`, `merge` or `write`. */
  action: string;
  params: Record<string, unknown>;
}

export interface FileIntelPipelineRequest {
  steps: FileIntelPipelineStep[];
  inputFiles?: string[];
  outputFormat?: string;
  outputPath?: string;
}

export interface FileIntelPipelineResult {
  success: boolean;
  stepsCompleted: number;
  totalSteps: number;
  /** The last file that was really written. */
  outputPath?: string;
  outputData?: unknown;
  /** One of the files that were read was cut. */
  truncated?: boolean;
  error?: string;
  pipelineTimeMs: number;
}

export interface FileIntelPipelineProgress {
  step: number;
  total: number;
  action: string;
  status: 'running' | 'done';
}

export type ReadableType = Exclude<FileType, 'image' | 'ppt' | 'other'>;

export interface LocalReadRequest {
  /** Without one the user picks the file. */
  filePath?: string;
  /** What the dialog offers: extensions without the dot. */
  fileTypes?: string[];
  dialogTitle?: string;
  sheetName?: string;
  /** As in `ParseRequest`. */
  headerRow?: number;
  /** 500,000 when absent or 0. */
  maxChars?: number;
}

export interface LocalReadResult {
  success: boolean;
  filePath: string;
  fileName: string;
  fileType: ReadableType | 'unknown' | '';
  text?: string;
  tables?: TableRow[][];
  /** As in `ParsedFileData`. */
  columns?: string[][];
  /** The file holds more than `text` and `tables`: `maxChars` cut them. */
  truncated?: boolean;
  /** What may be missing from it, such as the results of formulas. */
  notes?: string[];
  /** `lastModified` only of a file with a path. */
  meta?: { sizeBytes: number; lastModified?: string; sheets?: string[] };
  readTimeMs?: number;
  error?: string;
}

export interface SupportedTypes {
  extensions: string[];
  types: Record<ReadableType, string[]>;
}

export interface WatchDirRequest {
  dirPath: string;
  fileTypes?: string[];
  /** 60 when absent or 0. */
  intervalSeconds?: number;
}

export interface WatchDirStatus {
  watching: boolean;
  dirPath: string;
  error?: string;
}

/** Files that are new or were written anew, once they have stood still for one check. */
export interface NewFilesEvent {
  /** As the request wrote it. */
  dirPath: string;
  /** Full paths. */
  files: string[];
}
