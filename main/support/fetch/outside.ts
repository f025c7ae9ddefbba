import { once } from 'node:events';
import {
  request as plainRequest,
  type ClientRequest,
  type IncomingMessage,
  type RequestOptions,
} from 'node:http';
import { Agent, request as secureRequest, type RequestOptions as SecureOptions } from 'node:https';
import { isIPv6, type Socket } from 'node:net';
import { Readable, type Duplex } from 'node:stream';
import { connect, type ConnectionOptions } from 'node:tls';
import { platform } from '../../platform/index.ts';
import { isInner } from '../addresses.ts';

// What leaves this machine takes the system's proxy. This machine and its own network are asked directly.

export const proxyFor = async (url: URL): Promise<URL | undefined> =>
  isInner(url) ? undefined : platform.proxyFor(url);

interface ProxyRequest extends Pick<RequestOptions, 'method' | 'path' | 'signal'> {
  headers: Record<string, string>;
}

function askProxy(proxy: URL, options: ProxyRequest): ClientRequest {
  const { protocol, hostname, port, username, password } = proxy;
  const secret = Buffer.from([username, password].map(decodeURIComponent).join(':'));
  const signIn = username && { 'Proxy-Authorization': `Basic ${secret.toString('base64')}` };
  return (protocol === 'https:' ? secureRequest : plainRequest)({
    ...options,
    host: hostname.replaceAll(/^\[|\]$/g, ''),
    port: port || undefined,
    headers: { ...options.headers, ...signIn },
  });
}

function refuseSignIn({ statusCode }: IncomingMessage): void {
  if (statusCode === 407) throw new Error('代理服务器需要登录，请联系网络管理员');
}

const CONNECT_MS = 15_000;

/** A connection through the proxy to a host with its port. */
async function tunnel(proxy: URL, host: string): Promise<Socket> {
  const request = askProxy(proxy, { method: 'CONNECT', path: host, headers: { Host: host } });
  const late = setTimeout(() => request.destroy(new Error('代理服务器没有响应')), CONNECT_MS);
  try {
    const [answer, socket] = (await once(request.end(), 'connect')) as [IncomingMessage, Socket];
    if (answer.statusCode === 200) return socket;
    socket.destroy();
    refuseSignIn(answer);
    throw new Error(`代理服务器拒绝了连接（HTTP ${answer.statusCode}）`);
  } finally {
    clearTimeout(late);
  }
}

/** For connections over TLS, also those of a web socket. */
class OutsideAgent extends Agent {
  override createConnection(
    options: SecureOptions,
    take: (error: Error | null, socket: Duplex) => void = () => {},
  ): undefined {
    const { port } = options;
    const host = options.host ?? '';
    const address = `${isIPv6(host) ? `[${host}]` : host}:${port ?? 443}`;
    const secure = async (): Promise<Duplex> => {
      const proxy = await proxyFor(new URL(`https://${address}`));
      const socket = proxy && (await tunnel(proxy, address));
      // The path is that of the request; here it would name a local socket.
      return connect({ ...(options as ConnectionOptions), path: undefined, socket });
    };
    secure().then(
      (socket) => take(null, socket),
      (error: Error) => take(error, undefined as never),
    );
  }
}
export const outsideAgent = new OutsideAgent();

export interface OutsideRequest extends Pick<RequestInit, 'method' | 'headers' | 'signal'> {
  body?: string;
  /** Else a redirect is followed. */
  redirect?: 'error';
}

const WITHOUT_BODY = [204, 205, 304];
/** So long `fetch` waits for the next bytes, too. */
const SILENT_MS = 300_000;

async function askThrough(proxy: URL, url: URL, request: OutsideRequest): Promise<Response> {
  const { method = 'GET', body, signal } = request;
  const headers = {
    'Accept-Encoding': 'identity',
    ...Object.fromEntries(new Headers(request.headers)),
  };
  const options = { method, headers, signal: signal ?? undefined };
  const asked =
    url.protocol === 'https:'
      ? secureRequest(url, { ...options, agent: outsideAgent })
      : askProxy(proxy, { ...options, path: url.href, headers: { Host: url.host, ...headers } });
  asked.setTimeout(SILENT_MS, () => asked.destroy(new Error('服务器没有响应')));
  // What goes wrong after the first bytes is heard by whoever reads on.
  asked.on('error', () => {});
  const [answer] = (await once(asked.end(body), 'response')) as [IncomingMessage];
  refuseSignIn(answer);
  const { statusCode: status = 0 } = answer;
  const given = Object.entries(answer.headersDistinct).flatMap(([name, values = []]) =>
    values.map((value): [string, string] => [name, value]),
  );
  const content = WITHOUT_BODY.includes(status) ? null : (Readable.toWeb(answer) as ReadableStream);
  return new Response(content, { status, headers: given });
}

const MOST_REDIRECTS = 20;
/** For the host that was asked, and no other. */
const SECRETS = ['authorization', 'cookie'];

/** `fetch`, which by itself knows no proxy. Each address that a redirect leads to has its own way. */
export async function fetchOutside(
  address: string,
  request: OutsideRequest = {},
  redirects = 0,
): Promise<Response> {
  const url = new URL(address);
  const { signal, redirect } = request;
  const proxy = await proxyFor(url);
  const asked = proxy
    ? askThrough(proxy, url, request)
    : fetch(address, { ...request, redirect: 'manual' });
  const answer = await asked.catch((error: unknown) => {
    signal?.throwIfAborted();
    throw error;
  });
  const location = answer.headers.get('location');
  if (!location || ![301, 302, 303, 307, 308].includes(answer.status)) return answer;
  await answer.body?.cancel();
  if (redirect === 'error' || redirects === MOST_REDIRECTS) throw new Error('服务器转到了别处');
  // Some servers write the names of files as they are, and headers are read byte by byte.
  const next = new URL(Buffer.from(location, 'latin1').toString(), url);
  const kept = new Headers(request.headers);
  if (next.origin !== url.origin) for (const name of SECRETS) kept.delete(name);
  return fetchOutside(next.href, { ...request, headers: kept }, redirects + 1);
}
