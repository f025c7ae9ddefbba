import { API_BASE } from '../address.ts';
import {
  ADVICE,
  inChinese,
  NO_CONNECTION_TEXT,
  refusalText,
  ServiceError,
  timeoutError,
  withAdvice,
} from '../errors.ts';
import { whileUnderWay } from '../under-way.ts';
import { isRecord, parseJson } from './schema.ts';

/** What changes something is given long: repeated because it seemed to fail, it would be done twice. */
const READ_TIMEOUT_MS = 60_000;
const CHANGE_TIMEOUT_MS = 300_000;

/** Values that are undefined, null or '' are left out. */
export type QueryValues = Record<string, string | number | boolean | null | undefined>;

export interface RequestOptions {
  /** POST when there is a body, else GET. */
  method?: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  query?: QueryValues;
  /** Sent as JSON; a `FormData` (uploads) is sent as it is. */
  body?: unknown;
  headers?: Record<string, string>;
  /** Cancels the request, as when its panel closes. */
  signal?: AbortSignal;
  /** For the whole request, reading included; 60 s for a GET and 5 min for all others unless said. */
  timeoutMs?: number;
  /** For streams: how long the service may stay silent, once it has begun to answer. */
  idleTimeoutMs?: number;
  /**
   * The message of a refusal. A text stands in when the service gives no reason, with the status in
   * brackets, and before one that isn't Chinese; a function decides alone.
   */
  refused?: string | ((status: number, serviceText: string | undefined, body: unknown) => string);
  /** It may have been made although no answer came, and the failure says so. */
  isChange?: boolean;
  /** A 2xx answer with `success: false` is read like any other; else it is a refusal. */
  allowUnsuccessful?: boolean;
}

type Send = (
  url: string,
  init: Omit<RequestInit, 'headers'> & { headers: Record<string, string> },
) => Promise<Response>;

/** Reads a 2xx answer. A reader of streams calls `onData` for each chunk: it restarts the idle timeout. */
export type Reader<Result> = (response: Response, onData: () => void) => Promise<Result>;

export function withQuery(address: string, query: QueryValues = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => (value ?? '') !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`);
  if (pairs.length === 0) return address;
  return `${address}${address.includes('?') ? '&' : '?'}${pairs.join('&')}`;
}

/** The whole address of a path, also for links. One that is whole already (an agent's `baseUrl`) stays. */
export const serviceUrl = (path: string, query?: QueryValues): string =>
  withQuery(/^https?:\/\//.test(path) ? path : API_BASE + path, query);

/** A terse service refuses in plain text. A page, a breakdown's words and a mere "Not Found" give no reason. */
function plainReason(body: unknown, { status, statusText }: Response): string | undefined {
  const words = typeof body === 'string' ? body.trim() : '';
  return status >= 500 || isWebPage(words) || words === statusText ? undefined : words || undefined;
}

function refusal(response: Response, body: unknown, options: RequestOptions) {
  const { refused = '请求失败', isChange } = options;
  const { ok, status, headers } = response;
  let reason = refusalText(body);
  if (typeof refused !== 'function') reason ??= plainReason(body, response);
  // A sign-in that has run out is refused in a machine's words, which don't say what helps.
  if (status === 401) reason = inChinese(reason, ADVICE[401]);
  let message: string;
  if (typeof refused === 'function') message = refused(status, reason, body);
  else message = inChinese(reason, refused) ?? (ok ? refused : `${refused} (${status})`);
  return new ServiceError(
    reason ? message : withAdvice(message, status, isChange),
    status,
    body,
    headers,
  );
}

const methodOf = ({ method, body }: RequestOptions) =>
  method ?? (body === undefined ? 'GET' : 'POST');

const unreadable = ({ status }: Response) => new ServiceError('服务返回的数据无法识别', status);

/** A gateway's or a hotel's page in place of the service's answer. */
export const isWebPage = (words: string): boolean => words.trimStart().startsWith('<');

/** The JSON of a 2xx answer; undefined where it has none, as a change may. A web page doesn't mean that it was made. */
export async function jsonIn(response: Response, options: RequestOptions): Promise<unknown> {
  const words = await response.text();
  const body = parseJson(words);
  if (isWebPage(words) && methodOf(options) !== 'GET') throw unreadable(response);
  if (isRecord(body) && body['success'] === false && !options.allowUnsuccessful)
    throw refusal(response, body, options);
  return body;
}

/** The JSON of a 2xx answer that must have some. */
export async function readJson(response: Response, options: RequestOptions): Promise<unknown> {
  const body = await jsonIn(response, options);
  if (body === undefined) throw unreadable(response);
  return body;
}

const sendAnonymously: Send = (url, init) => {
  const type = typeof init.body === 'string' && { 'Content-Type': 'application/json' };
  return fetch(url, { ...init, headers: { ...type, ...init.headers } });
};

function startTimeouts(options: RequestOptions) {
  const usual = methodOf(options) === 'GET' ? READ_TIMEOUT_MS : CHANGE_TIMEOUT_MS;
  const { signal, timeoutMs = usual, idleTimeoutMs } = options;
  const timeout = new AbortController();
  const expire = () => timeout.abort(timeoutError(options.isChange));
  const total = setTimeout(expire, timeoutMs);
  let idle: ReturnType<typeof setTimeout> | undefined;
  const restartIdle = () => {
    clearTimeout(idle);
    if (idleTimeoutMs) idle = setTimeout(expire, idleTimeoutMs);
  };
  return {
    signal: signal ? AbortSignal.any([signal, timeout.signal]) : timeout.signal,
    restartIdle,
    clear: () => [total, idle].forEach(clearTimeout),
  };
}

function nameOf(upload: FormData): string {
  const file = [...upload.values()].find((value) => value instanceof File);
  return file ? `上传「${file.name}」` : '上传文件';
}

/**
 * The road of every request. Panels use `request.ts`, which adds the user's token; only the sign-in
 * store, which that depends on, calls this directly.
 */
export async function exchange<Result>(
  path: string,
  options: RequestOptions,
  read: Reader<Result>,
  send: Send = sendAnonymously,
): Promise<Result> {
  const { body, headers = {} } = options;
  options.signal?.throwIfAborted();
  // No encoding keeps the browser from taking ".." for a step upwards.
  if (/^[^?]*\/\.{1,2}([/?]|$)/.test(path)) throw new Error('请求地址无效');
  const isUpload = body instanceof FormData;
  const { signal, restartIdle, clear } = startTimeouts(options);
  try {
    const sending = send(serviceUrl(path, options.query), {
      method: methodOf(options),
      headers,
      signal,
      // The browser would give one user's answers to the next.
      cache: 'no-store',
      ...(body !== undefined && { body: isUpload ? body : JSON.stringify(body) }),
    });
    const response = await (isUpload ? whileUnderWay(nameOf(body), sending) : sending).catch(
      (cause: unknown) => {
        throw new TypeError(NO_CONNECTION_TEXT, { cause });
      },
    );
    restartIdle();
    if (response.ok) return await read(response, restartIdle);
    const words = await response.text().catch(() => '');
    const told = parseJson(words);
    throw refusal(response, told === undefined ? words : told, options);
  } catch (error) {
    signal.throwIfAborted();
    throw error;
  } finally {
    clear();
  }
}
