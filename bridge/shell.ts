import { call, event, later, oneWay } from './contract.ts';

export type ModuleFlag = 'behaviorObserver' | 'patternRecognizer' | 'copilot';

/** As the file holds them: on is `true` and nothing else. */
export type ModuleFlags = Record<ModuleFlag, unknown> & Record<string, unknown>;

export const shellRows = {
  openFile: later(call('dialog:openFile')<(options?: unknown) => unknown>()),
  saveFile: later(call('dialog:saveFile')<(options?: unknown) => unknown>()),
  readFileBase64: later(call('fs:readFileBase64')<(filePath: string) => unknown>()),
  writeFile: later(call('fs:writeFile')<(filePath: string, base64Data: string) => unknown>()),
  printToPDF: later(call('export:printToPDF')<(html: string) => unknown>()),
  openPath: later(call('shell:openPath')<(filePath: string) => unknown>()),
  getAppInfo: later(call('app:getInfo')<() => unknown>()),
  minimize: later(oneWay('window:minimize')<() => void>()),
  maximize: later(oneWay('window:maximize')<() => void>()),
  close: later(oneWay('window:close')<() => void>()),
  openExternal: later(call('shell:openExternal')<(url: string) => unknown>()),
  writeClipboardText: later(call('clipboard:writeText')<(text: string) => unknown>()),
  saveBackupFile: later(call('backup:saveFile')<(data: unknown, name: string) => unknown>()),
  loadBackupFile: later(call('backup:loadFile')<() => unknown>()),
  onAuthCallback: event('auth:callback')<unknown>(),
  onReferralCode: event('referral:set')<unknown>(),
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
