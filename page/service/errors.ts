const textIn = (value: unknown): string | undefined => {
  if (typeof value === 'string') return value.trim() || undefined;
  if (Array.isArray(value)) {
    return value.map(textIn).filter(Boolean).join('；') || undefined;
  }
  if (typeof value !== 'object' || value === null) return undefined;
  const { detail, message, msg, error } = value as Record<string, unknown>;
  return textIn(detail) ?? textIn(message) ?? textIn(msg) ?? textIn(error);
};

/** The service's own words in an answer's body, whichever of its forms they have. */
export const refusalText = (body: unknown): string | undefined =>
  typeof body === 'string' ? undefined : textIn(body);

/** True when the page itself gave up a request; running out of time is a failure like any other. */
export const isAbortError = (error: unknown): boolean =>
  (error instanceof DOMException || error instanceof Error) && error.name === 'AbortError';

/** What to tell the user about a request that brought no answer, or a refusal. */
export function failureText(error: unknown, otherwise = '网络连接失败'): string {
  if (!(error instanceof Error || error instanceof DOMException)) return otherwise;
  if (error.name === 'TimeoutError') return '服务响应超时，请稍后重试';
  // Browsers word a failed connection in English, and each in its own way.
  if (error instanceof TypeError) return '网络连接失败';
  return error.message || otherwise;
}

/** A refusal by the service, in its own words where it gave some. */
export class ServiceError extends Error {
  readonly status: number;

  constructor(message: string, status: number) {
    super(message);
    this.name = 'ServiceError';
    this.status = status;
  }
}
