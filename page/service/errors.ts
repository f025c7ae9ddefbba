import { isTooDeep, TOO_DEEP } from '#bridge/rules/too-deep.ts';

const textIn = (value: unknown): string | undefined => {
  if (typeof value === 'string') return value.trim() || undefined;
  if (Array.isArray(value)) {
    return value.map(textIn).filter(Boolean).join('；') || undefined;
  }
  if (typeof value !== 'object' || value === null) return undefined;
  const { detail, message, msg, hint, error } = value as Record<string, unknown>;
  return [detail, message, msg, hint, error].map(textIn).find(Boolean);
};

/** The service's reason in an answer's body, whichever of its forms it has and in whatever language. */
export const refusalText = (body: unknown): string | undefined =>
  typeof body === 'string' ? undefined : textIn(body);

export const isChinese = (words: string): boolean => /\p{Script=Han}/u.test(words);

/** A reason in another language gets a beginning that the user understands. */
export const inChinese = (reason: string | undefined, refused = '请求失败') =>
  reason && !isChinese(reason) ? `${refused}：${reason}` : reason;

export const ADVICE: Partial<Record<number, string>> = {
  400: '提交的内容不符合要求，请检查后再提交',
  401: '请重新登录',
  402: '额度不足，请联系管理员',
  403: '当前账号没有权限，请联系管理员',
  404: '内容不存在或已被删除，请刷新后查看',
  409: '内容已有变化，请刷新后再操作',
  413: '内容过大，请缩小后再提交',
  422: '提交的内容不符合要求，请检查后再提交',
  429: '请求过于频繁或额度已用完，请稍后再试',
};

/** Of a change that nobody answered. */
const IN_DOUBT = '可能已经完成，请核对后再重试';
const isGateway = (status = 0): boolean => status === 502 || status === 504;

/** A message that ends with a mere status also says what that means and what helps. */
export function withAdvice(message: string, status: number, isChange = false): string {
  let advice = status >= 500 ? '服务暂时出错，请稍后再试' : ADVICE[status];
  if (isChange && isGateway(status)) advice = IN_DOUBT;
  return advice && new RegExp(`${status}\\)?$`).test(message) ? `${message}，${advice}` : message;
}

/** True when the page itself gave up a request; running out of time is a failure like any other. */
export const isAbortError = (error: unknown): boolean =>
  (error instanceof DOMException || error instanceof Error) && error.name === 'AbortError';

/** True when a request ran out of time. */
export const isTimeout = (error: unknown): boolean =>
  (error instanceof DOMException || error instanceof Error) && error.name === 'TimeoutError';

const TIMEOUT_TEXT = '服务响应超时，请稍后重试';
export const timeoutError = (isChange = false): DOMException =>
  new DOMException(isChange ? `服务响应超时，${IN_DOUBT}` : TIMEOUT_TEXT, 'TimeoutError');

export const NO_CONNECTION_TEXT = '网络连接失败';

/** What to tell the user about a request that brought no answer, or a refusal. */
export function failureText(error: unknown, otherwise = NO_CONNECTION_TEXT): string {
  if (!(error instanceof Error || error instanceof DOMException)) return otherwise;
  if (isTimeout(error)) return error.message || TIMEOUT_TEXT;
  if (isTooDeep(error)) return TOO_DEEP;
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

/** The reason that the service gave for its refusal. */
export const refusalOf = (error: unknown): string | undefined =>
  error instanceof ServiceError ? refusalText(error.body) : undefined;

/** Whether the same request may succeed later: nobody answered, or the service broke down. A refusal stays one. */
export function mayPass(error: unknown): boolean {
  const status = statusOf(error);
  return status === undefined || status === 408 || status >= 500;
}

/** Whether nobody can say if a change was made: no answer came, or only a gateway's. */
export const isUncertain = (error: unknown): boolean =>
  isTimeout(error) || error instanceof TypeError || isGateway(statusOf(error));

/** The HTTP status of a refusal; undefined for a failure without an answer. */
export const statusOf = (error: unknown): number | undefined =>
  error instanceof ServiceError ? error.status : undefined;

/** The same, but undefined also for a 2xx answer that was unusable. */
export function errorStatusOf(error: unknown): number | undefined {
  const status = statusOf(error);
  return status !== undefined && status >= 300 ? status : undefined;
}
