import { genericRows } from '#bridge/shell.ts';
import { attempt, registerChannels } from '../../platform/register.ts';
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

export const setupGenericIPC = () =>
  registerChannels(genericRows, {
    'dialog:openFile': openFileDialog,
    'dialog:saveFile': saveFileDialog,
    'fs:readFileBase64': (path) => attempt(() => readFileBase64(path)),
    'fs:writeFile': (path, data) => attempt(() => writeFile(path, data)),
    'fs:saveDownload': (name, data) => attempt(() => saveDownload(name, data)),
    'export:printToPDF': (html) => attempt(() => printToPDF(html)),
    'shell:openPath': (path) => attempt(() => openPath(path)),
    'app:getInfo': appInfo,
    'window:minimize': minimizeWindow,
    'window:maximize': maximizeWindow,
    'window:close': closeWindow,
    'shell:openExternal': openExternal,
    'clipboard:writeText': writeClipboardText,
    'backup:saveFile': (data, name) => attempt(() => saveBackupFile(data, name)),
    'backup:loadFile': loadBackupFile,
  });
