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

/** True when a request ran out of time. */
export const isTimeout = (error: unknown): boolean =>
  (error instanceof DOMException || error instanceof Error) && error.name === 'TimeoutError';

export const TIMEOUT_TEXT = '服务响应超时，请稍后重试';
export const NO_CONNECTION_TEXT = '网络连接失败';

/** What to tell the user about a request that brought no answer, or a refusal. */
export function failureText(error: unknown, otherwise = NO_CONNECTION_TEXT): string {
  if (!(error instanceof Error || error instanceof DOMException)) return otherwise;
  if (isTimeout(error)) return TIMEOUT_TEXT;
  // Browsers word a failed connection in English, and each in its own way.
  if (error instanceof TypeError) return NO_CONNECTION_TEXT;
  return error.message || otherwise;
}

/** The service answered, but refused or sent something unusable. The message is for the user. */
export class ServiceError extends Error {
  readonly status: number;
  /** The answer's JSON, or its text where it is no JSON. */
  readonly body: unknown;
  readonly headers: Headers;

  constructor(message: string, status: number, body?: unknown, headers = new Headers()) {
    super(message);
    this.name = 'ServiceError';
    this.status = status;
    this.body = body;
    this.headers = headers;
  }
}

/** Whether the same request may succeed later: nobody answered, or the service broke down. A refusal stays one. */
export function mayPass(error: unknown): boolean {
  const status = statusOf(error);
  return status === undefined || status === 408 || status >= 500;
}

/** The HTTP status of a refusal; undefined for a failure without an answer. */
export const statusOf = (error: unknown): number | undefined =>
  error instanceof ServiceError ? error.status : undefined;

/** The same, but undefined also for a 2xx answer that was unusable. */
export function errorStatusOf(error: unknown): number | undefined {
  const status = statusOf(error);
  return status !== undefined && status >= 300 ? status : undefined;
}
