/** The network's own texts are English and say only "fetch failed" or "terminated". */
export function readable(error: unknown): unknown {
  if (error instanceof DOMException && error.name === 'TimeoutError')
    return new Error('服务器没有响应', { cause: error });
  if (!(error instanceof TypeError && error.cause instanceof Error)) return error;
  const { message, code } = error.cause as NodeJS.ErrnoException;
  return new Error(`网络连接中断（${message || code}）`, { cause: error });
}
