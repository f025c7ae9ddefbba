/*
 * Hands files, folders and addresses to the Windows shell, or shows a file in its folder. Failures
 * are thrown as messages for the user: `open` looks its code up in `problems` and falls back to
 * the bare number.
 */
import { native } from '../native.ts';

const problems: Record<number, string> = {
  2: '文件不存在',
  3: '文件夹不存在',
  5: '没有打开它的权限',
  31: '没有能打开它的程序',
  1155: '没有能打开它的程序',
  1223: '已取消',
};

const WAIT_UNTIL_HANDED_OVER = 0x100;
/**
 * The shell would otherwise show an error box itself, besides the error that is thrown here.
 */
const NO_MESSAGE_OF_ITS_OWN = 0x400;
const NORMAL = 1;

/** Opens a file, folder or address with the program the user has chosen for it. */
export function open(target: string): void {
  const koffi = native();
  const order = koffi.struct({
    size: 'uint32',
    flags: 'uint32',
    window: 'void *',
    verb: 'str16',
    file: 'str16',
    parameters: 'str16',
    folder: 'str16',
    show: 'int',
    result: 'intptr',
    list: 'void *',
    class: 'str16',
    classKey: 'void *',
    hotKey: 'uint32',
    icon: 'void *',
    process: 'void *',
  });
  // `inout` copies the struct back after the call, so that `asked.result` then holds the system's
  // answer instead of the 0 it started with.
  const execute = koffi
    .load('shell32.dll')
    .func('__stdcall', 'ShellExecuteExW', 'bool', [koffi.inout(koffi.pointer(order))]);
  const asked = {
    size: koffi.sizeof(order),
    flags: WAIT_UNTIL_HANDED_OVER | NO_MESSAGE_OF_ITS_OWN,
    file: target,
    show: NORMAL,
    result: 0,
  };
  if (!execute(asked)) throw new Error(problems[asked.result] ?? `系统错误 ${asked.result}`);
}

/** Opens the folder of a file with the file marked. */
export function showInFolder(path: string): void {
  const shell32 = native().load('shell32.dll');
  const place = shell32.func('void * __stdcall ILCreateFromPathW(const char16_t *path)')(path);
  if (place === null) throw new Error('文件不存在');
  const show = shell32.func(
    'int32 __stdcall SHOpenFolderAndSelectItems(void *place, uint count, void *items, uint32 flags)',
  );
  // With a count of zero, the place itself is the item to mark, and the folder around it is
  // opened.
  const result: number = show(place, 0, null, 0);
  // Freed before the result is looked at, so that a failure doesn't leak it.
  shell32.func('void __stdcall ILFree(void *place)')(place);
  if (result < 0) throw new Error(`系统错误 0x${(result >>> 0).toString(16).toUpperCase()}`);
}
