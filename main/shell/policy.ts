import type { ServiceAddress } from '../support/service-address.ts';

/** What the page may load and reach. In development the tools need inline scripts and their own socket. */
export function contentSecurityPolicy({ http, ws }: ServiceAddress, isDev: boolean): string {
  const local = isDev ? ' ws://localhost:* http://localhost:*' : '';
  const directives = [
    `default-src 'self'`,
    `script-src 'self'${isDev ? ` 'unsafe-inline' 'unsafe-eval'` : ''}`,
    `style-src 'self' 'unsafe-inline'`,
    `connect-src 'self'${local} ${http} ${ws}`,
    `img-src 'self' data: https:`,
    `font-src 'self' data:`,
    `object-src 'none'`,
    `base-uri 'self'`,
    ...(isDev ? [] : [`form-action 'self'`]),
  ];
  return directives.map((directive) => `${directive};`).join(' ');
}

/** The service's firewall turns away anything that doesn't look like a browser. */
export const userAgent = (engine: string | undefined, version: string): string =>
  `Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) ` +
  `Chrome/${engine ?? '128.0.0.0'} Safari/537.36 KivZidever/${version}`;
