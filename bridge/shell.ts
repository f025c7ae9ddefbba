import { call, event, oneWay } from './contract.ts';

export type ModuleFlag = 'behaviorObserver' | 'patternRecognizer' | 'copilot';

/** As the file holds them: on is `true` and nothing else. */
export type ModuleFlags = Record<ModuleFlag, unknown> & Record<string, unknown>;

/** `*` stands for every file. */
export interface FileFilter {
  name: string;
  extensions: string[];
}

export interface DialogOptions {
  title?: string;
  defaultPath?: string;
  filters?: FileFilter[];
}

export type Done = { success: true } | { success: false; error: string };
export type FileResult =
  | { success: true; data: string; name: string }
  | { success: false; error: string };
export type PdfResult = { success: true; data: string } | { success: false; error: string };

/** Without an error text the user cancelled. */
export type SavedFile = { success: true; path: string } | { success: false; error?: string };

/** `name` is the one that the file got: a taken name gets a number. */
export type SavedDownload =
  | { success: true; path: string; name: string }
  | { success: false; error: string };

export interface AppInfo {
  version: string;
  name: string;
  platform: 'win32' | 'darwin' | 'linux';
  arch: string;
  isDev: boolean;
  paths: { userData: string; documents: string; dataDir: string; temp: string };
}

/** What the web sign-in brings back; an absent value is the empty text. */
export interface AuthCallbackPayload {
  token: string;
  /** As the link has it: anybody can write one. */
  email: string;
  name: string;
  refreshToken: string;
  /** What the page gave the sign-in to bring back; empty where the link brings nothing. */
  state: string;
}

export interface ReferralPayload {
  code: string;
}

export interface DownloadRequest {
  url: string;
  /** Full path; else the file goes to the user's downloads, under `fileName` or the name in the address. */
  savePath?: string;
  fileName?: string;
  overwrite?: boolean;
  headers?: Record<string, string>;
  /** In hexadecimal. */
  expectedHash?: string;
  /** "sha256" when not given. */
  hashAlgorithm?: string;
}

export interface DownloadProgress {
  /** Empty when the download was refused. */
  id: string;
  url: string;
  savePath: string;
  status: 'downloading' | 'verifying' | 'completed' | 'failed';
  /** With what an earlier try had fetched. */
  bytesReceived: number;
  /** 0 until the server has told it. */
  totalBytes: number;
  percent: number;
  /** Bytes in a second. */
  speed: number;
  error?: string;
  hashMatch?: boolean;
}

export type VerifyResult = { success: true; match: boolean } | { success: false; error: string };

/** From the offer of a new version to its installation. */
export type UpdateStatus =
  | { status: 'available'; version: string }
  | {
      status: 'downloading';
      /** Whole percent. */
      progress: number;
      bytesPerSecond: number;
      transferred: number;
      total: number;
    }
  | { status: 'installing'; version: string }
  | { status: 'error'; error: string };

/** Services of the desktop that belong to no component. */
export const genericRows = {
  openFile: call('dialog:openFile')<(options?: DialogOptions) => string[]>(),
  saveFile: call('dialog:saveFile')<(options?: DialogOptions) => string | null>(),
  readFileBase64: call('fs:readFileBase64')<(filePath: string) => FileResult>(),
  writeFile: call('fs:writeFile')<(filePath: string, base64Data: string) => Done>(),
  saveDownload: call('fs:saveDownload')<(fileName: string, data: Uint8Array) => SavedDownload>(),
  printToPDF: call('export:printToPDF')<(html: string) => PdfResult>(),
  openPath: call('shell:openPath')<(filePath: string) => Done>(),
  getAppInfo: call('app:getInfo')<() => AppInfo>(),
  minimize: oneWay('window:minimize')<() => void>(),
  maximize: oneWay('window:maximize')<() => void>(),
  close: oneWay('window:close')<() => void>(),
  openExternal: call('shell:openExternal')<(url: string) => void>(),
  writeClipboardText: call('clipboard:writeText')<(text?: unknown) => boolean>(),
  saveBackupFile: call('backup:saveFile')<(data: Uint8Array | string, name: string) => SavedFile>(),
  loadBackupFile: call('backup:loadFile')<() => { data: Uint8Array; name: string } | null>(),
  onAuthCallback: event('auth:callback')<AuthCallbackPayload>(),
  onReferralCode: event('referral:set')<ReferralPayload>(),
};

export const shellRows = {
  ...genericRows,
  moduleFlags: {
    getAll: call('moduleFlags:getAll')<() => ModuleFlags>(),
    get: call('moduleFlags:get')<(key: string) => unknown>(),
    set: call('moduleFlags:set')<(key: string, value: unknown) => ModuleFlags>(),
  },
  download: {
    /** Answers when the download has ended. */
    start: call('download:start')<(req: DownloadRequest) => DownloadProgress>(),
    cancel: call('download:cancel')<(downloadId: string) => Done>(),
    status: call('download:status')<() => DownloadProgress[]>(),
    verify:
      call('download:verify')<
        (filePath: string, expectedHash: string, algorithm?: string) => VerifyResult
      >(),
    onProgress: event('download:progress')<DownloadProgress>(),
  },
  updater: {
    check: oneWay('update:check')<() => void>(),
    download: oneWay('update:download')<() => void>(),
    onStatus: event('update:status')<UpdateStatus>(),
    /** An update is ready, and needs the program to end. The page says whether it may, and asks the user if need be. */
    onMayQuit: event('update:mayQuit')<void>(),
    answerMayQuit: oneWay('update:answerMayQuit')<(yes: boolean) => void>(),
  },
};
