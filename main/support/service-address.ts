/** The online service: one setting names it for page, security policy and back end alike. */
export interface ServiceAddress {
  host: string;
  http: string;
  ws: string;
}

const loopback = /^(localhost|127(\.\d+){3}|\[::1\])(:\d+)?$/;

export function serviceAddress(setting = process.env['KIV_API_ORIGIN'] ?? ''): ServiceAddress {
  const named =
    setting
      .trim()
      .replace(/^[a-z]+:\/\//i, '')
      .replace(/\/.*$/s, '') || 'localhost:8600';
  const safe = loopback.test(named) ? '' : 's';
  // Spelled as the browser does it: small letters, no port that goes without saying.
  const address = `http${safe}://${named}`;
  const host = URL.canParse(address) ? new URL(address).host : named;
  return { host, http: `http${safe}://${host}`, ws: `ws${safe}://${host}` };
}
