import { genericRows } from '#bridge/shell.ts';
import { attempt, registerChannels } from '../../platform/register.ts';
import {
  checkedText,
  isText,
  listOf,
  optional,
  recordWith,
  withArgs,
} from '../../support/values/checked.ts';
import { appInfo, closeWindow, maximizeWindow, minimizeWindow } from './app.ts';
import {
  loadBackupFile,
  openFileDialog,
  readFileBase64,
  saveBackupFile,
  saveFileDialog,
  writeFile,
} from './files.ts';
import { openExternal, openPath, writeClipboardText } from './outside.ts';
import { printToPDF } from './print.ts';
import { saveDownload } from './save-download.ts';

const isDialogOptions = optional(
  recordWith({
    title: optional(isText),
    defaultPath: optional(isText),
    filters: optional(listOf(recordWith({ name: isText, extensions: listOf(isText) }))),
  }),
);
const isContent = (value: unknown): boolean => isText(value) || value instanceof Uint8Array;
const saveCheckedBackup = withArgs([isContent, optional(isText)], saveBackupFile);

export const setupGenericIPC = () =>
  registerChannels(genericRows, {
    'dialog:openFile': withArgs([isDialogOptions], openFileDialog),
    'dialog:saveFile': withArgs([isDialogOptions], saveFileDialog),
    'fs:readFileBase64': (path) => attempt(() => readFileBase64(checkedText(path, '路径'))),
    'fs:writeFile': (path, data) =>
      attempt(() => writeFile(checkedText(path, '路径'), checkedText(data, '文件内容'))),
    'fs:saveDownload': (name, data) => attempt(() => saveDownload(name, data)),
    'export:printToPDF': (html) => attempt(() => printToPDF(html)),
    'shell:openPath': (path) => attempt(() => openPath(checkedText(path, '路径'))),
    'app:getInfo': appInfo,
    'window:minimize': minimizeWindow,
    'window:maximize': maximizeWindow,
    'window:close': closeWindow,
    'shell:openExternal': openExternal,
    'clipboard:writeText': writeClipboardText,
    'backup:saveFile': (data, name) => attempt(() => saveCheckedBackup(data, name)),
    'backup:loadFile': loadBackupFile,
  });
