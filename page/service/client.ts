import { API_BASE } from './address.ts';
import { makeLocalId } from './local-id.ts';
import { currentAccount } from './sign-in/account.ts';
import { useAuthStore } from './sign-in/auth-store.ts';

export { API_BASE, EXTERNAL_SITE_BASE, WS_BASE } from './address.ts';

const DEVICE_KEY = 'kiv_device_id';

/** Names this installation; made once and kept. */
export function getDeviceId(): string {
  const known = localStorage.getItem(DEVICE_KEY);
  if (known) return known;
  const made = makeLocalId('zidever_', 36);
  localStorage.setItem(DEVICE_KEY, made);
  return made;
}

type HeaderRecord = Record<string, string>;

/** Lays one record over another; header names clash whatever their letter case. */
function over(base: HeaderRecord, extra: HeaderRecord): HeaderRecord {
  const taken = new Set(Object.keys(extra).map((name) => name.toLowerCase()));
  const kept = Object.entries(base).filter(([name]) => !taken.has(name.toLowerCase()));
  return { ...Object.fromEntries(kept), ...extra };
}

export function authHeaders(extra: HeaderRecord = {}): HeaderRecord {
  const { token } = useAuthStore.getState();
  const headers = over({ 'Content-Type': 'application/json', 'X-Device-ID': getDeviceId() }, extra);
  return token ? over(headers, { Authorization: `Bearer ${token}` }) : headers;
}

interface ServiceInit extends Omit<RequestInit, 'headers'> {
  headers?: HeaderRecord;
}

/** A form's own type names the boundary between its parts, which only the browser knows. */
const writesItsType = (body: unknown): boolean =>
  body instanceof FormData || body instanceof URLSearchParams;

function send(url: string, init: ServiceInit): Promise<Response> {
  const headers = authHeaders(init.headers);
  if (writesItsType(init.body)) delete headers['Content-Type'];
  return fetch(url, { ...init, headers });
}

/** A request as the signed-in user. An expired token is renewed once, before the caller sees a refusal. */
export async function authFetch(url: string, init: ServiceInit = {}): Promise<Response> {
  // The user's token and device are the service's business alone.
  if (new URL(url, API_BASE).origin !== new URL(API_BASE).origin) return fetch(url, init);
  const account = currentAccount();
  const first = await send(url, init);
  // What one user has sent is not repeated as the next.
  if (first.status !== 401 || account !== currentAccount()) return first;
  return (await useAuthStore.getState().silentRefresh()) ? send(url, init) : first;
}
