/*
 * Drives fetchOutside and outsideAgent against real servers on loopback, reached through a proxy
 * that leads every host to one port. A test starts its server with behindProxy, sends a request,
 * then compares the echoed text with the proxy's log in `asked`. The log shows which way a request
 * took, the echo what arrived. `desktop` is renewed before each test, and `open` collects what has
 * to be closed after it.
 */
import { once } from 'node:events';
import { createServer as createPlainServer, type RequestListener } from 'node:http';
import { createServer } from 'node:https';
import {
  createServer as createSocketServer,
  type AddressInfo,
  type Server,
  type Socket,
} from 'node:net';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { fetchOutside, outsideAgent } from './outside.ts';
import { cert, key } from './testing/certificate.ts';
import { startProxy } from './testing/proxy-server.ts';

// The list in `ca` replaces Node's built-in authorities for this shared agent, so the test
// server's certificate is accepted while host names are still checked.
outsideAgent.options.ca = cert;

let desktop: MemoryPlatform;
const open: { close: () => unknown }[] = [];
beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
});
// `splice(0)` empties the list as it hands it over, so the next test doesn't close the same
// servers again.
afterEach(() => {
  for (const server of open.splice(0)) server.close();
});

/**
 * The server must be listening first, because the proxy needs its port. The result shares `asked`,
 * `state` and `url` with the running proxy, so later changes to them take effect.
 */
async function behindProxy(server: Server) {
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = server.address() as AddressInfo;
  const proxy = await startProxy(port);
  open.push(server, proxy);
  desktop.others.proxy = proxy.url;
  return { ...proxy, port };
}

/** Says back what it was asked; some addresses lead on. */
const echo: RequestListener = (incoming, response) => {
  const { method, url = '', headers } = incoming;
  // Node writes header text as latin1, so for `/out` each UTF-8 byte travels as one character: 报
  // becomes three. fetchOutside has to join them again.
  const next = {
    '/on': 'https://other.example.com/end',
    '/in': `http://${headers.host}/end`,
    '/out': Buffer.from('http://files.example.com/报告').toString('latin1'),
  }[url];
  if (next) response.writeHead(302, { Location: next }).end();
  else {
    incoming.setEncoding('utf8').on('data', (body: string) => {
      response.write(` ${body}`);
    });
    incoming.on('end', () => response.end());
    // Body events come only after this handler returns, so this line goes out first. With neither
    // header, `join` turns undefined into an empty text and leaves a space at the end.
    response.write([method, headers.host, url, headers.authorization ?? headers.cookie].join(' '));
  }
};

test('requests reach outside hosts through the proxy, with their bodies and over redirects', async () => {
  const { asked, url } = await behindProxy(createServer({ key, cert }, echo));
  // This changes the very URL object the platform hands out. The password stays encoded there;
  // askProxy decodes `a%40b` to `a@b` before it builds the Basic header.
  Object.assign(url, { username: 'li', password: 'a%40b' });
  const headers = { Authorization: 'Bearer 1' };
  const post = { method: 'POST', headers, body: '报告' };
  const answer = await fetchOutside('https://api.example.com/a?b', post);
  expect(await answer.text()).toBe('POST api.example.com /a?b Bearer 1 报告');
  // The redirect changes the origin, so both Authorization and Cookie are dropped and the echo
  // ends in a bare space.
  const moved = await fetchOutside('https://api.example.com:8443/on', {
    headers: { ...headers, Cookie: 'a=1' },
  });
  expect(await moved.text()).toBe('GET other.example.com /end ');
  await expect(fetchOutside('https://api.example.com/on', { redirect: 'error' })).rejects.toThrow();
  const signIn = `Basic ${btoa('li:a@b')}`;
  // The agent keeps no connections alive, so each request opens its own tunnel. The fourth entry
  // is the request whose redirect was then refused.
  expect(asked).toEqual(
    [
      'api.example.com:443',
      'api.example.com:8443',
      'other.example.com:443',
      'api.example.com:443',
    ].map((host) => `CONNECT ${host} ${signIn}`),
  );
  // Only the certificate tells who is at the other end.
  await expect(fetchOutside('https://example.org/')).rejects.toThrow(/altnames/);
});

test('plain addresses go through it too, this machine and its network never', async () => {
  const { asked, port } = await behindProxy(createPlainServer(echo));
  const outside = await fetchOutside('http://files.example.com/a');
  expect(await outside.text()).toBe('GET files.example.com /a ');
  const inside = await fetchOutside(`http://127.0.0.1:${port}/in`);
  expect(await inside.text()).toContain('/end');
  // The expected path is `/%E6%8A%A5%E5%91%8A`, since URL encodes the characters once the bytes
  // are joined.
  const report = encodeURI('/报告');
  const outwards = await fetchOutside(`http://127.0.0.1:${port}/out`);
  expect(await outwards.text()).toBe(`GET files.example.com ${report} `);
  // Whether these hosts answer doesn't matter, so failures are swallowed and the wait ends after
  // 50 ms. What counts is that the proxy's log stays without them.
  for (const host of ['10.255.255.1', 'erp', 'a.localhost', '[fd00::1]']) {
    await fetchOutside(`http://${host}:1/`, { signal: AbortSignal.timeout(50) }).catch(() => {});
  }
  expect(asked).toEqual(['/a', report].map((path) => `GET http://files.example.com${path}`));
});

test('a web socket goes through it', async () => {
  const server = createServer({ key, cert });
  new WebSocketServer({ server }).on('connection', (socket, { url }) => socket.send(`${url}`));
  const { asked } = await behindProxy(server);
  const socket = new WebSocket('wss://hub.example.com/ws?token=1', { agent: outsideAgent });
  const [message] = (await once(socket, 'message')) as [Buffer];
  // The proxy's URL has no user name here, so the entry ends after the port.
  expect([message.toString(), asked]).toEqual(['/ws?token=1', ['CONNECT hub.example.com:443']]);
  socket.terminate();
});

test.each([
  [407, '代理服务器需要登录'],
  [403, '代理服务器拒绝了连接（HTTP 403）'],
])('a proxy that refuses with %i says why', async (status, reason) => {
  const { state } = await behindProxy(createServer({ key, cert }, echo));
  // The proxy reads `state` at each request, so a refusal set after its start still counts.
  state.refusal = status;
  await expect(fetchOutside('https://api.example.com/')).rejects.toThrow(reason);
});

test('a connection that breaks in the middle fails whoever reads on, and nobody else', async () => {
  const proxy = createSocketServer((socket) => {
    // Promises 100 bytes but sends 4, which leaves the body open when the connection is reset.
    socket.once('data', () => socket.write('HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf'));
  });
  await once(proxy.listen(0, '127.0.0.1'), 'listening');
  open.push(proxy);
  desktop.others.proxy = new URL(`http://127.0.0.1:${(proxy.address() as AddressInfo).port}`);
  // Listens before the request is made; otherwise the event could pass unheard and the wait would
  // never end.
  const connected = once(proxy, 'connection') as Promise<[Socket]>;
  const answer = await fetchOutside('http://files.example.com/');
  (await connected)[0].resetAndDestroy();
  await expect(answer.text()).rejects.toThrow();
});
