import { focusMainWindow, mainWindow } from './main-window.ts';

/** The web sign-in page ends with a link of either scheme. */
export const schemes = ['kiv-desktop', 'kiv-zidever'];

export const isOurLink = (text: string): boolean =>
  schemes.some((scheme) => text.startsWith(`${scheme}://`));

const SAFE_TOKEN_RE = /^[A-Za-z0-9\-_./+=]{10,4096}$/;
const SAFE_EMAIL_RE = /^[^<>"';&|`$]{1,256}$/u;
const SAFE_STATE_RE = /^[A-Za-z0-9-]{1,64}$/;
const SAFE_REF_RE = /^[A-Za-z0-9\-_]{1,64}$/;

/** A sign-in link that came while there was no window; the latest counts. */
let pendingAuthUrl: string | undefined;

/** Takes the sign-in back from the web page. Anything that isn't exactly such a link leaves no trace. */
export function handleDeepLink(url: string): void {
  if (!isOurLink(url) || !URL.canParse(url)) return;
  const { host, pathname, searchParams } = new URL(url);
  if (host !== 'auth' && !pathname.startsWith('/auth')) return;

  const value = (key: string): string => searchParams.get(key) ?? '';
  const fits = (text: string, pattern: RegExp): boolean => text === '' || pattern.test(text);
  const [token, email, name] = [value('token'), value('email'), value('name')];
  const refreshToken = value('refresh_token');
  if (![token, refreshToken].every((text) => fits(text, SAFE_TOKEN_RE))) return;
  if (![email, name].every((text) => fits(text, SAFE_EMAIL_RE))) return;

  const window = mainWindow();
  const code = value('ref');
  if (window && SAFE_REF_RE.test(code)) window.sendWhenListening('referral:set', { code });
  if (token === '') return;
  if (!window) {
    pendingAuthUrl = url;
    return;
  }
  const state = SAFE_STATE_RE.test(value('state')) ? value('state') : '';
  window.sendWhenListening('auth:callback', { token, email, name, refreshToken, state });
  void focusMainWindow();
}

/** Goes on with a link that had to wait for the window. */
export function handleParkedLink(): void {
  const url = pendingAuthUrl;
  pendingAuthUrl = undefined;
  if (url) handleDeepLink(url);
}
