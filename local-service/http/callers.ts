import type { IncomingHttpHeaders } from 'node:http';
import { isLoopback } from '#bridge/rules/loopback.ts';

/** The program's window, and the page's development server. */
const PAGES = ['http://kiv-zidever.localhost', 'http://localhost:5173'];

export const FOREIGN = '本机服务只回应本机的 Kiv Zidever';

/**
 * The program, this service's own forms and tools without a page may ask. A foreign web page may not: it would act for
 * whoever is signed in. Nor may it give this machine another name, by which it would pass for our own.
 */
export function mayAsk({ host = '', origin, ...headers }: IncomingHttpHeaders): boolean {
  if (!isLoopback(host)) return false;
  if (origin !== undefined) return PAGES.includes(origin) || origin === `http://${host}`;
  // A picture or a frame names no origin. A link that somebody follows does no harm.
  return headers['sec-fetch-site'] !== 'cross-site' || headers['sec-fetch-dest'] === 'document';
}
