import { call, event, later, oneWay } from './contract.ts';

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
  email: string;
  name: string;
  refreshToken: string;
}

export interface ReferralPayload {
  code: string;
}

/** Services of the desktop that belong to no component. */
export const genericRows = {
  openFile: call('dialog:openFile')<(options?: DialogOptions) => string[]>(),
  saveFile: call('dialog:saveFile')<(options?: DialogOptions) => string | null>(),
  readFileBase64: call('fs:readFileBase64')<(filePath: string) => FileResult>(),
  writeFile: call('fs:writeFile')<(filePath: string, base64Data: string) => Done>(),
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
    start: later(call('download:start')<(req: unknown) => unknown>()),
    cancel: later(call('download:cancel')<(downloadId: string) => unknown>()),
    status: later(call('download:status')<() => unknown>()),
    verify: later(
      call('download:verify')<
        (filePath: string, expectedHash: string, algorithm?: string) => unknown
      >(),
    ),
    onProgress: event('download:progress')<unknown>(),
  },
  updater: {
    check: later(oneWay('update:check')<() => void>()),
    download: later(oneWay('update:download')<() => void>()),
    onStatus: event('update:status')<unknown>(),
  },
};
