import { isLoopback } from '#bridge/rules/loopback.ts';

/** The online service: one setting names it for page, security policy and back end alike. */
export interface ServiceAddress {
  host: string;
  http: string;
  ws: string;
}

export function serviceAddress(setting = process.env['KIV_API_ORIGIN'] ?? ''): ServiceAddress {
  const named =
    setting
      .trim()
      .replace(/^[a-z]+:\/\//i, '')
      .replace(/\/.*$/s, '') || 'localhost:8600';
  const safe = isLoopback(named) ? '' : 's';
  // Spelled as the browser does it: small letters, no port that goes without saying.
  const address = `http${safe}://${named}`;
  const host = URL.canParse(address) ? new URL(address).host : named;
  return { host, http: `http${safe}://${host}`, ws: `ws${safe}://${host}` };
}

/** The kinds of expert that the service has, with the port of each where it runs on this machine. */
export const AGENT_PORTS = {
  finance: 8002,
  legal: 8003,
  cs: 8004,
  pulmonary: 8005,
  education: 8006,
  cost: 8007,
  sales: 8008,
  growth: 8009,
  hr: 8010,
  invest: 8011,
  transcribe: 8012,
  insurance_cs: 8013,
};
