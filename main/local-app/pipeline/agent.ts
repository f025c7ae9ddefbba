import { readSession } from '../../storage/session/session.ts';
import { fetchOutside, type OutsideRequest } from '../../support/fetch/outside.ts';
import { AGENT_PORTS, serviceAddress } from '../../support/service-address.ts';
import { hasFailed, textIn } from './datum.ts';

const TIMEOUT_MS = 60_000;

const isOnService = (baseUrl: string): boolean =>
  Object.keys(AGENT_PORTS).some((kind) => baseUrl === `${serviceAddress().http}/api/${kind}`);

const isOnThisMachine = (baseUrl: string): boolean =>
  Object.values(AGENT_PORTS).some((port) =>
    ['localhost', '127.0.0.1'].some((host) => baseUrl === `http://${host}:${port}`),
  );

/** The address may come from an answer, and the user's files go to it: only our own agents will do. */
export function checkedAgent(address: string): string {
  const baseUrl = address.replace(/\/$/, '');
  if (isOnService(baseUrl) || isOnThisMachine(baseUrl)) return baseUrl;
  throw new Error(`不允许的 Agent 地址: ${address}`);
}

/** With a sign-in of its choice, an answer could send the files to another's account. */
const IDENTITY = /\bauth(?!or\b)|cookie|token|session|device|^host$/i;

/** Those of the run, but the user's token and device are the service's business alone. */
function headersFor(baseUrl: string, given: Record<string, string>): Headers {
  const headers = new Headers({ 'Content-Type': 'application/json' });
  for (const [name, value] of Object.entries(given)) {
    // A header takes no Chinese.
    const text = value.replaceAll(/[^\x20-\x7e]+/g, encodeURIComponent);
    if (!IDENTITY.test(name)) headers.set(name, text);
  }
  const session = isOnService(baseUrl) ? readSession() : {};
  const [token, device] = [textIn(session, 'auth_token'), textIn(session, 'device_id')];
  if (token) headers.set('Authorization', `Bearer ${token}`);
  if (device) headers.set('X-Device-ID', device);
  return headers;
}

/** A reply without `status` did not come in time, or not at all. */
async function post(url: string, init: OutsideRequest, stopped: AbortSignal) {
  const attempt = new AbortController();
  const giveUp = (): void => attempt.abort();
  const timer = setTimeout(giveUp, TIMEOUT_MS);
  stopped.addEventListener('abort', giveUp);
  try {
    // A redirect would take the files to an address that nobody checked.
    const reply = await fetchOutside(url, {
      ...init,
      method: 'POST',
      redirect: 'error',
      signal: attempt.signal,
    });
    const body = await reply.text();
    return { status: reply.status, data: reply.ok ? (JSON.parse(body) as unknown) : undefined };
  } catch {
    return {};
  } finally {
    clearTimeout(timer);
    stopped.removeEventListener('abort', giveUp);
  }
}

/** Agents differ in where they listen and in what they call question and answer. */
export async function callAgent(
  baseUrl: string,
  query: string,
  given: Record<string, string>,
  stopped: AbortSignal,
): Promise<{ answer: string; data: unknown }> {
  const body = JSON.stringify({
    query,
    request: query,
    question: query,
    message: query,
    stream: false,
  });
  const headers = headersFor(baseUrl, given);
  let hint = '';
  for (const path of ['/consult', '/chat']) {
    stopped.throwIfAborted();
    const { status, data } = await post(baseUrl + path, { body, headers }, stopped);
    const answer = ['answer', 'text', 'content', 'message']
      .map((name) => textIn(data, name))
      .find(Boolean);
    // The message of a refusal, such as a used-up quota, is no answer.
    if (answer && !hasFailed(data)) return { answer, data };
    if (status === 401) hint = '（登录已过期，请重新登录）';
  }
  stopped.throwIfAborted();
  throw new Error(`Agent 不可达: ${baseUrl}${hint}`);
}
