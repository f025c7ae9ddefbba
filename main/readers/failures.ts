/**
 * Reasons for refusing to read a path, as error texts.
 */
export const NOT_ALLOWED = '路径不在允许的读取目录中';
export const IS_FOLDER = '该路径是文件夹，不是文件';
