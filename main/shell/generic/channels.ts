/*
 * Binds the general channels for dialogs, files, printing, the window, the clipboard and backups
 * to the functions that do the work. The checks in each list stand in the order of that function's
 * parameters, so a change to one needs a change to the other.
 */
import { genericRows } from '#bridge/shell.ts';
import { attempting, noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import {
  anything,
  isBytes,
  isText,
  listOf,
  optional,
  recordWith,
  withMessage,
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

/**
 * The options may be missing as a whole or field by field, but a filter that is given needs both
 * its name and its extensions.
 */
const isDialogOptions = optional(
  recordWith({
    title: optional(isText),
    defaultPath: optional(isText),
    filters: optional(listOf(recordWith({ name: isText, extensions: listOf(isText) }))),
  }),
);
const isContent = (value: unknown): value is string | Uint8Array => isText(value) || isBytes(value);
/**
 * This and the next ones differ mainly in the message for the page. A text passes as a path or as
 * base64 whatever it says; its form isn't looked at here.
 */
const isPath = withMessage(isText, '路径格式不正确');
const isBase64 = withMessage(isText, '文件内容格式不正确');
const isFile = withMessage(isBytes, '文件内容格式不正确');
const isName = withMessage(isText, '文件名格式不正确');
const isPage = withMessage(isText, '打印内容必须是文本');

/**
 * openExternal and writeClipboardText are bound with anything in place of a check for text, so
 * they can't count on being given a string.
 */
export const setupGenericIPC = () =>
  registerChannels(genericRows, {
    'dialog:openFile': withArgs([isDialogOptions], openFileDialog),
    'dialog:saveFile': withArgs([isDialogOptions], saveFileDialog),
    'fs:readFileBase64': attempting([isPath], readFileBase64),
    'fs:writeFile': attempting([isPath, isBase64], writeFile),
    'fs:saveDownload': attempting([isName, isFile], saveDownload),
    'export:printToPDF': attempting([isPage], printToPDF),
    'shell:openPath': attempting([isPath], openPath),
    'app:getInfo': noArgs(appInfo),
    'window:minimize': noArgs(minimizeWindow),
    'window:maximize': noArgs(maximizeWindow),
    'window:close': noArgs(closeWindow),
    'shell:openExternal': withArgs([anything], openExternal),
    'clipboard:writeText': withArgs([anything], writeClipboardText),
    'backup:saveFile': attempting([isContent, optional(isText)], saveBackupFile),
    'backup:loadFile': noArgs(loadBackupFile),
  });
