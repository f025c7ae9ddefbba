import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import type { DevTools, Plain } from './pipe/devtools.ts';
import type { BrowserWindow } from './window.ts';
import { takeFrom } from './pipe/wire.ts';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
};

export interface Site {
  /** The one origin that our windows show. */
  origin: string;
  /** Folder of the page's files; not set when a development server has them. */
  root?: string;
  policy: string;
  /** The one outside origin that needs no permission for requests from our page. */
  service: string;
}

interface RequestRules extends Site {
  /** By its top frame: only that one may send and fetch large byte arrays of the bridge. */
  windowOf(frame: string): Pick<BrowserWindow, 'fromPage' | 'toPage'> | undefined;
  /** True for the top frame of a window that must not be. */
  isRefused(frame: string): boolean;
  /** For an address that one of our windows or a refused one would go to. */
  leave(frame: string, url: string): void;
}

const list = (headers: Record<string, string>) =>
  Object.entries(headers).map(([name, value]) => ({ name, value }));

const header = (headers: Record<string, string>, wanted: string): string =>
  Object.entries(headers).find(([name]) => name.toLowerCase() === wanted)?.[1] ?? '';

interface PageFile {
  type: string;
  body: Buffer<ArrayBuffer>;
}

async function pageFile(root: string, pathname: string): Promise<PageFile> {
  const name = normalize(decodeURIComponent(pathname)).replace(/^[/\\]+/, '') || 'index.html';
  if (name.startsWith('..') || name.includes('\0')) throw new Error('outside the page');
  const body = await readFile(join(root, name));
  return { type: types[extname(name)] ?? 'application/octet-stream', body };
}

/** Answers the page's requests for its own files and lets its requests to the service pass without that one's help. */
export function interceptRequests(browser: DevTools, rules: RequestRules): Promise<unknown> {
  const { origin, root, policy, service } = rules;
  const bytesAt = `${origin}/~bytes/`;

  const bytes = (event: Plain): { code: number; body: Uint8Array } => {
    const at = event.request.url.slice(bytesAt.length);
    const window = rules.windowOf(event.frameId);
    if (event.request.method !== 'POST') {
      const body = window && takeFrom(window.toPage, at);
      return { code: body ? 200 : 404, body: body ?? new Uint8Array() };
    }
    const parts: { bytes?: Uint8Array }[] = event.request.postDataEntries ?? [];
    window?.fromPage.set(at, Buffer.concat(parts.map((part) => part.bytes ?? Buffer.alloc(0))));
    return { code: window ? 200 : 404, body: new Uint8Array() };
  };

  const paused = async (event: Plain, session?: string): Promise<unknown> => {
    const { request, requestId } = event;
    const url: string = request.url;
    const say = (method: string, answer: object = {}): Promise<Plain> =>
      browser.send(method, { requestId, ...answer }, session);
    const fulfill = (code: number, headers: Record<string, string>, body = new Uint8Array()) =>
      say('Fetch.fulfillRequest', { responseCode: code, responseHeaders: list(headers), body });

    const { frameId } = event;
    const inside = url.startsWith(`${origin}/`);
    const leaves = rules.isRefused(frameId) || (!inside && rules.windowOf(frameId) !== undefined);
    if (event.resourceType === 'Document' && leaves) {
      await say('Fetch.failRequest', { errorReason: 'Aborted' });
      return rules.leave(frameId, url);
    }
    if (url.startsWith(bytesAt)) {
      const { code, body } = bytes(event);
      const headers = { 'content-type': 'application/octet-stream', 'cache-control': 'no-store' };
      return fulfill(code, headers, body as Uint8Array<ArrayBuffer>);
    }
    if (inside) {
      const file = ({ type, body }: PageFile): Promise<unknown> => {
        const headers = { 'content-type': type, 'content-security-policy': policy };
        return fulfill(200, { ...headers, 'x-content-type-options': 'nosniff' }, body);
      };
      if (root === undefined) {
        if (event.responseStatusCode !== 200) {
          return say('Fetch.continueRequest', { interceptResponse: true });
        }
        // A header that is only added to the development server's answer would not be obeyed.
        const { body, base64Encoded } = await say('Fetch.getResponseBody');
        return file({
          type: types['.html']!,
          body: Buffer.from(body, base64Encoded ? 'base64' : 'utf8'),
        });
      }
      try {
        return await file(await pageFile(root, new URL(url).pathname));
      } catch {
        return fulfill(404, { 'content-type': 'text/plain' });
      }
    }
    return fromService(event, say, fulfill);
  };

  /** Only the headers change on their way back: the body streams on untouched. */
  const fromService = (
    event: Plain,
    say: (method: string, answer?: object) => Promise<unknown>,
    fulfill: (code: number, headers: Record<string, string>) => Promise<unknown>,
  ): Promise<unknown> => {
    const { request, responseStatusCode, responseErrorReason } = event;
    const ours =
      request.url.startsWith(`${service}/`) && header(request.headers, 'origin') === origin;
    const allow = {
      'access-control-allow-origin': origin,
      'access-control-allow-credentials': 'true',
    };
    if (responseStatusCode === undefined && !responseErrorReason) {
      if (!ours || request.method !== 'OPTIONS') {
        return say('Fetch.continueRequest', { interceptResponse: ours });
      }
      return fulfill(204, {
        ...allow,
        'access-control-max-age': '7200',
        'access-control-allow-methods': header(request.headers, 'access-control-request-method'),
        'access-control-allow-headers': header(request.headers, 'access-control-request-headers'),
      });
    }
    if (!ours || responseErrorReason) return say('Fetch.continueResponse');
    const kept = (event.responseHeaders as { name: string; value: string }[]).filter(
      ({ name }) => !/^access-control-/i.test(name),
    );
    const exposed = { 'access-control-expose-headers': kept.map(({ name }) => name).join(', ') };
    return say('Fetch.continueResponse', {
      responseCode: responseStatusCode,
      responseHeaders: [...kept, ...list({ ...allow, ...exposed })],
    });
  };

  // A request that the page gave up meanwhile can't be answered any more.
  browser.on(
    'Fetch.requestPaused',
    (event, session) => void paused(event, session).catch(() => {}),
  );
  return browser.send('Fetch.enable', {
    patterns: [
      { urlPattern: root === undefined ? `${bytesAt}*` : `${origin}/*` },
      { urlPattern: `${service}/*` },
      { urlPattern: '*', resourceType: 'Document' },
    ],
  });
}
