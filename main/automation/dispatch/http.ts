import { fetchOutside, type OutsideRequest } from '../../support/fetch/outside.ts';
import { user } from './state.ts';

/** A request with its whole answer. It ends at the time limit or at sign-out, and follows no redirect. */
export async function exchange(url: string, init: OutsideRequest, timeoutMs: number) {
  const { signal } = user.session;
  const request = new AbortController();
  const stop = (): void => request.abort();
  const timer = setTimeout(
    () => request.abort(new Error(`${timeoutMs / 1000} 秒内没有响应`)),
    timeoutMs,
  );
  signal.addEventListener('abort', stop);
  try {
    const reply = await fetchOutside(url, { ...init, redirect: 'error', signal: request.signal });
    return { ok: reply.ok, status: reply.status, body: await reply.text() };
  } finally {
    clearTimeout(timer);
    signal.removeEventListener('abort', stop);
  }
}
