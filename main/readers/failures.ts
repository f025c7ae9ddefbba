export const NOT_ALLOWED = '路径不在允许的读取目录中';
const NOT_FOUND = '文件不存在';
export const IS_FOLDER = '该路径是文件夹，不是文件';

const NO_RIGHT = '没有访问该文件的权限';
const systemReasons = new Map([
  ['ENOENT', NOT_FOUND],
  ['ENOTDIR', '该路径不是文件夹'],
  ['EISDIR', IS_FOLDER],
  ['EACCES', NO_RIGHT],
  ['EPERM', NO_RIGHT],
  ['EBUSY', '文件正被其他程序占用，请关闭后重试'],
  ['ELOOP', '链接形成循环，无法访问'],
  ['ENAMETOOLONG', '路径过长'],
  ['ENOSPC', '磁盘空间不足'],
]);

/** Why a file could not be used, in the user's language. */
export function reasonOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  const { code } = error as NodeJS.ErrnoException;
  return code ? (systemReasons.get(code) ?? `无法访问文件（${code}）`) : error.message;
}
