import { isTooDeep, TOO_DEEP } from '#bridge/rules/too-deep.ts';

/** What the system and the network say in English or as a code. */
const REASONS: Readonly<Record<string, string>> = {
  ENOENT: '文件不存在',
  ENOTDIR: '该路径不是文件夹',
  EISDIR: '该路径是文件夹，不是文件',
  EEXIST: '同名文件已存在',
  EACCES: '没有访问该文件的权限',
  EPERM: '没有访问该文件的权限',
  EROFS: '磁盘是只读的，无法写入',
  EBUSY: '文件正被其他程序占用，请关闭后重试',
  ELOOP: '链接形成循环，无法访问',
  ENAMETOOLONG: '路径过长',
  ENOSPC: '磁盘已满，请先清理',
  EDQUOT: '磁盘已满，请先清理',
  EMFILE: '打开的文件过多，请稍后重试',
  EIO: '磁盘读写出错，请检查磁盘是否连接正常',
  ECONNREFUSED: '无法连接服务器',
  ENOTFOUND: '找不到服务器，请检查网络',
  EAI_AGAIN: '找不到服务器，请检查网络',
  ETIMEDOUT: '服务器没有响应',
  UND_ERR_CONNECT_TIMEOUT: '服务器没有响应',
  UND_ERR_HEADERS_TIMEOUT: '服务器没有响应',
  UND_ERR_BODY_TIMEOUT: '服务器没有响应',
  ECONNRESET: '网络连接中断',
  EPIPE: '网络连接中断',
  UND_ERR_SOCKET: '网络连接中断',
};

function systemReason({ code, syscall, path }: NodeJS.ErrnoException): string | undefined {
  if (typeof code !== 'string') return undefined;
  if (syscall?.startsWith('spawn')) return `无法启动程序 ${path ?? ''}`.trim();
  // Windows refuses to replace or remove what another program has open.
  const held = process.platform === 'win32' && code === 'EPERM' && /rename|unlink/.test(syscall!);
  // Some firms read along, with a certificate that only the browser trusts.
  const untrusted = /CERT|SIGNATURE/.test(code) && '服务器的证书不受信任，请联系网络管理员';
  const reason = REASONS[held ? 'EBUSY' : code] ?? untrusted;
  return reason || (/^E[A-Z\d_]+$/.test(code) ? `系统无法完成此操作（${code}）` : undefined);
}

/** The words of whatever was thrown, for the user. */
export function errorMessage(error: unknown): string {
  if (!(error instanceof Error)) return String(error);
  const reason = systemReason(error);
  if (reason) return reason;
  if (error.name === 'TimeoutError') return '服务器没有响应';
  if (isTooDeep(error)) return TOO_DEEP;
  if (error instanceof SyntaxError) return '内容的格式不正确，无法读取';
  // A request's own text says only "fetch failed" or "terminated".
  if (error instanceof TypeError && error.cause instanceof Error)
    return systemReason(error.cause) ?? '网络连接中断';
  return error.message;
}

/** The same error with these words; who has to tell it from others finds the first one as its cause. */
export function readable(error: unknown): unknown {
  const message = errorMessage(error);
  return error instanceof Error && error.message !== message
    ? new Error(message, { cause: error })
    : error;
}
