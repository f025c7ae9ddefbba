import type { WebSocket } from 'ws';
import { isLoopback } from '#bridge/rules/loopback.ts';
import type { OutsideRequest } from '../../support/fetch/outside.ts';
import { mainPage } from '../../support/page-link.ts';
import { exchange } from './http.ts';
import { pendingSchema } from './schemas.ts';
import { TOKEN_REFUSED, user } from './state.ts';

// What is said to the hub and asked of it.

/** A result may be large, and slow to store. */
const TIMEOUT_MS = 120_000;

export const hub = { socket: undefined as WebSocket | undefined };

/** The token travels with every request, so only encrypted, or within this machine. */
export function keepsTokenSafe(address: string, scheme: 'ws' | 'http'): boolean {
  if (!URL.canParse(address)) return false;
  const { protocol, host } = new URL(address);
  return protocol === `${scheme}s:` || (protocol === `${scheme}:` && isLoopback(host));
}

export const canUseHttp = (): boolean =>
  Boolean(user.config?.authToken && keepsTokenSafe(user.config.apiBaseUrl, 'http'));

/** Nothing when the hub can't be asked, or doesn't answer. */
export async function ask(path: string, init: OutsideRequest = {}) {
  const { config } = user;
  if (!config || !canUseHttp()) return undefined;
  const headers = {
    Authorization: `Bearer ${config.authToken}`,
    'Content-Type': 'application/json',
  };
  const reply = await exchange(config.apiBaseUrl + path, { ...init, headers }, TIMEOUT_MS).catch(
    () => undefined,
  );
  if (reply?.status === 401 && config === user.config)
    mainPage.send('dispatch:authError', { code: TOKEN_REFUSED, reason: 'HTTP 401' });
  return reply;
}

/** The tasks that wait for this machine; nothing when the hub didn't tell. */
export async function fetchPending(): Promise<unknown[] | undefined> {
  const reply = await ask('/dispatch/pending');
  try {
    return reply?.ok ? pendingSchema.parse(JSON.parse(reply.body)).requests : undefined;
  } catch {
    return undefined;
  }
}

/** False when the socket isn't open. */
export function say(type: 'pong' | 'dispatch_result', payload: object): boolean {
  const { socket } = hub;
  if (!socket || socket.readyState !== socket.OPEN) return false;
  socket.send(JSON.stringify({ type, payload }));
  return true;
}
