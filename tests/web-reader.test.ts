import { createSocket } from 'node:dgram';
import { once } from 'node:events';
import { readdirSync, writeFileSync } from 'node:fs';
import { createServer, type ServerResponse } from 'node:http';
import { createServer as createTcpServer, type AddressInfo } from 'node:net';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { WebReadRequest } from '#bridge/records/web-reader.ts';
import { hiddenPages } from '#main/platform/browser/hidden/index.ts';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform } from '#main/platform/memory.ts';
import { findBrowser } from '#main/platform/system/start/find-browser.ts';
import { readWebPage } from '#main/readers/web-reader/read.ts';
import { startProxy } from '#main/support/fetch/testing/proxy-server.ts';
import { discard, until } from './window.ts';

// One server under two addresses: the first plays the public site, the second the firm's own network.
const desktop = memoryPlatform();
const { folders, proxyFor } = desktop.platform;
/** The browser gets another address for this name than we do. */
const REBOUND = 'rebound.localhost';
const browser = join(desktop.root, 'browser.sh');
// A wrapper that adds the mapping to the browser's own arguments. `exec` puts the browser in the
// shell's place, so that stopping the process stops the browser itself.
writeFileSync(
  browser,
  `#!/bin/sh\nexec "${findBrowser()}" --host-resolver-rules="MAP ${REBOUND} 127.0.0.2" "$@"\n`,
  { mode: 0o755 },
);
const pages = hiddenPages(() => browser, folders.userData, proxyFor);
const served = new Map<string, string | ((response: ServerResponse) => void)>();
const intruders: string[] = [];
let site: string;
let intranet: string;

const server = createServer(({ url = '', headers }, response) => {
  if (!site.endsWith(`//${headers.host}`)) intruders.push(url);
  const page = served.get(url) ?? '';
  response.setHeader('Content-Type', 'text/html; charset=utf-8');
  // A function must end the response itself, and may leave it open on purpose. It can still
  // replace the content type set above.
  if (typeof page === 'function') page(response);
  else response.end(page);
}).on('upgrade', ({ url = '' }, socket) => {
  // No page here has reason to open a socket to this server, so each attempt counts, whatever its
  // host.
  intruders.push(url);
  socket.destroy();
});

beforeAll(async () => {
  usePlatform({ ...desktop.platform, pages });
  await once(server.listen(0, '0.0.0.0'), 'listening');
  const { port } = server.address() as AddressInfo;
  [site, intranet] = [`http://127.0.0.1:${port}`, `http://127.0.0.2:${port}`];
});
afterAll(async () => {
  await pages.stop();
  // Responses left open would otherwise keep the server from closing.
  server.closeAllConnections();
  server.close();
  discard(desktop.root);
});

function serve(page: string | ((response: ServerResponse) => void)): string {
  // Nothing is taken out of the map, so its size gives a new path each time: /0, /1 and so on.
  const path = `/${served.size}`;
  served.set(path, page);
  return site + path;
}
const read = (page: Parameters<typeof serve>[0], request: Partial<WebReadRequest> = {}) =>
  readWebPage({ url: serve(page), ...request }, (address) => address === '127.0.0.1');

/** An address that never answers, and tells when the browser has let go of it. */
function endless() {
  const line = { asked: false, closed: false };
  const url = serve((response) => {
    line.asked = true;
    response.on('close', () => (line.closed = true)).write(' ');
  });
  return { url, line };
}

// The page's own script makes `querySelectorAll` return nothing, and the links and tables must be
// found all the same.
test('text, links and tables of a page, whatever its scripts do to the built-in functions', async () => {
  const page = `<title>政策</title><nav>菜单</nav><div class="ad">广告</div><main data-kind="list"><p>第一条</p><p>第二条</p>
    <a href="/a">${'长'.repeat(300)}</a><a href="mailto:a@example.com">写信</a><a href="/b"></a>
    <table><tr><td>姓名<td>金额<tr><td>王芳<td>1,200.50<tr><td>合计<td>1<td>2</table><table><tr><th>空表</table></main>
    <script>Document.prototype.querySelectorAll = Element.prototype.querySelectorAll = () => [];</script>`;
  const all = { extractLinks: true, extractTables: true };
  const [whole, chosen, none, wrong] = await Promise.all([
    read(page, { selector: '[title="中文"]' }),
    read(page, { selector: "[data-kind='list']", ...all }),
    read(page, { selector: '.missing', ...all }),
    read(page, { waitFor: 'p >>' }),
  ]);
  expect(whole).toMatchObject({
    title: '政策',
    text: expect.stringMatching(/^第一条\n第二条\n[^]*王芳\t1,200.50\n[^]*空表$/),
  });
  expect(whole).not.toHaveProperty('links');
  // Of three links one is left: its 300 characters are cut to 200 and its address is made
  // absolute. The mail link and the one without text are dropped.
  expect(chosen).toHaveProperty('links', [{ text: '长'.repeat(200), href: `${site}/a` }]);
  // The first row names the columns. The last row has three cells for two names, so it gets `col0`
  // to `col2` instead, and the table with nothing but a heading is left out.
  expect(chosen).toHaveProperty('tables', [
    [
      { 姓名: '王芳', 金额: '1,200.50' },
      { col0: '合计', col1: '1', col2: '2' },
    ],
  ]);
  // A selector that matches nothing gives an empty success, while one that can't be parsed is an
  // error.
  expect(none).toMatchObject({ success: true, text: '', links: [], tables: [] });
  expect(wrong).toMatchObject({ success: false, error: '选择器无效: p >>' });
});

test('pages that draw themselves late, ask questions or move on are read', async () => {
  // The text comes only after 300 ms and inside an animation frame, so the hidden page has to go
  // on drawing frames.
  const late = serve(
    `<body><script>setTimeout(() => requestAnimationFrame(() => { document.body.innerHTML = '<p>来了</p>'; }), 300)</script>`,
  );
  // In turn: a move after loading, a refresh tag, a move during loading, dialogs that would block
  // the page, and a redirect by the server. The second has no `waitFor`, and still the text of the
  // page it leads to is expected.
  const results = await Promise.all([
    read(`<script>setTimeout(() => { location = '${late}'; }, 200)</script>`, { waitFor: 'p' }),
    read(`<meta http-equiv="refresh" content="0;url=${late}">请稍候`),
    read(`<script>location = '${late}'</script>`, { waitFor: 'p' }),
    read(`<script>alert('a'); confirm('b'); onbeforeunload = () => 'c';</script><p>来了</p>`),
    read((response) => response.writeHead(302, { Location: late }).end(), { waitFor: 'p' }),
  ]);
  expect(results).toMatchObject(results.map(() => ({ success: true, text: '来了' })));
});

test('a page that never ends loading, never shows the element or hangs is given up and closed', async () => {
  const [loading, waiting, hanging] = [endless(), endless(), endless()];
  const timeout = 4000;
  // The first page waits for a script and so never finishes loading. The second loads, but lacks
  // the element. The third loads and, half a second after its `fetch` resolves, loops for ever, so
  // it can't answer what it is asked.
  const results = await Promise.all([
    read(`<p>一半</p><script src="${loading.url}"></script>`, { timeout }),
    read(`<script>fetch('${waiting.url}')</script>`, { timeout, waitFor: '.never' }),
    read(
      `<script>fetch('${hanging.url}').then(() => setTimeout(() => { for (;;); }, 500))</script>`,
      { timeout },
    ),
  ]);
  expect(results).toMatchObject([
    { error: '页面加载超时' },
    { error: '等待元素超时' },
    { error: '网页在 4 秒内没有响应' },
  ]);
  // `asked` proves that the browser did open the connection, without which `closed` would say
  // nothing.
  await until('closed pages', () =>
    [loading, waiting, hanging].every(({ line }) => line.asked && line.closed),
  );
});

test('no request of a page reaches the own network', async () => {
  // Here the page itself moves to the inner address, by redirect, tag or script, so the whole read
  // must fail.
  const forwards = await Promise.all([
    read((response) => response.writeHead(302, { Location: `${intranet}/status` }).end()),
    read(`<meta http-equiv="refresh" content="0;url=${intranet}/meta">`),
    read(`<script>location = '${intranet}/script'</script>`, { waitFor: 'p' }),
  ]);
  const refusal = { success: false, error: '安全限制: 不允许读取本机或内网地址（127.0.0.2）' };
  expect(forwards).toMatchObject([refusal, refusal, refusal]);

  // A picture from the public address that is sent on to the inner one: judging only the first
  // address would let it through.
  const onward = serve((response) =>
    response.writeHead(302, { Location: `${intranet}/onward` }).end(),
  );
  const script = (from: string) =>
    `fetch('${intranet}/fetch-${from}'); new WebSocket('${intranet.replace('http', 'ws')}/socket-${from}');`;
  const worker = serve((response) =>
    response.writeHead(200, { 'Content-Type': 'text/javascript' }).end(script('worker')),
  );
  const page = `<p>正文</p><iframe src="${intranet}/frame"></iframe><img src="${intranet}/picture"><img src="${onward}">
    <iframe sandbox="allow-scripts" src="${serve(`<script>${script('frame')}</script>`)}"></iframe>
    <script>${script('page')} new Worker('${worker}'); new SharedWorker('${worker}'); navigator.serviceWorker.register('${worker}');
    open('${intranet}/window'); navigator.sendBeacon('${intranet}/beacon');</script>`;
  // Unlike a move of the page itself, blocked parts don't spoil the read: the text still comes.
  expect(await read(page)).toMatchObject({ success: true, text: '正文' });
  // The list isn't emptied between tests, so this also covers the pages read before.
  expect(intruders).toEqual([]);
});

test('nor does a page get there by what is no request', async () => {
  const heard: string[] = [];
  // The HTTP server would not notice packets or bare connections, so this test listens with
  // sockets of its own on the inner address.
  const udp = createSocket('udp4').on('message', () => heard.push('packet'));
  const tcp = createTcpServer((socket) => {
    heard.push('connection');
    socket.destroy();
  });
  await Promise.all([
    once(udp.bind(0, '127.0.0.2'), 'listening'),
    once(tcp.listen(0, '127.0.0.2'), 'listening'),
  ]);
  const inner = `127.0.0.2:${(tcp.address() as AddressInfo).port}`;
  // Each attempt has its own `try`, since the script also runs in workers, where
  // `RTCPeerConnection` doesn't exist. Setting the local description is what makes the browser
  // start contacting the STUN and TURN servers.
  const script = `
    try { new WebTransport('https://127.0.0.2:${udp.address().port}/'); } catch {}
    try {
      const line = new RTCPeerConnection({ iceServers: [
        { urls: 'stun:127.0.0.2:${udp.address().port}' },
        { urls: 'turn:${inner}?transport=tcp', username: 'a', credential: 'b' },
      ] });
      line.createDataChannel('a');
      line.createOffer().then((offer) => line.setLocalDescription(offer));
    } catch {}`;
  const worker = serve((response) =>
    response.writeHead(200, { 'Content-Type': 'text/javascript' }).end(script),
  );
  const ahead = JSON.stringify({ source: 'list', urls: [`http://${inner}/`] });
  // These ways are started by the browser on the page's behalf: connecting ahead, prefetching,
  // prerendering, and the lookups for sign-in and payment providers.
  const page = `<p>正文</p><link rel="preconnect" href="http://${inner}/">
    <script type="speculationrules">{ "prefetch": [${ahead}], "prerender": [${ahead}] }</script>
    <iframe sandbox="allow-scripts" src="${serve(`<script>${script}</script>`)}"></iframe>
    <script>${script} new Worker('${worker}'); new SharedWorker('${worker}');
      const providers = [{ configURL: 'http://${inner}/', clientId: 'a' }];
      navigator.credentials.get({ identity: { providers } });
      const total = { label: 'a', amount: { currency: 'CNY', value: '1' } };
      new PaymentRequest([{ supportedMethods: 'http://${inner}/' }], { total }).canMakePayment();</script>`;
  expect(await read(page)).toMatchObject({ success: true, text: '正文' });
  // Checked before the sockets close, and after the page is known to have been read.
  expect(heard).toEqual([]);
  udp.close();
  tcp.close();
});

test('what a name leads to is judged by the address that answers, also in frames and workers', async () => {
  // Changes only the host and keeps port and path. We find the loopback address that `read` allows
  // under this name, while the browser is led to 127.0.0.2.
  const rebound = (path: string) => path.replace('127.0.0.1', REBOUND);
  const secret = serve('<p>路由器</p>');
  // The header lets the script be loaded from a page of another origin, and `no-cors` lets it send
  // its request without asking the server first.
  const script = serve((response) =>
    response
      .writeHead(200, { 'Content-Type': 'text/javascript', 'Access-Control-Allow-Origin': '*' })
      .end(`fetch('${rebound(secret)}', { mode: 'no-cors' })`),
  );
  const inside = [
    `<iframe src="${rebound(secret)}"></iframe>`,
    `<script>new Worker('${script}')</script>`,
    `<script>new SharedWorker('${script}')</script>`,
  ];
  // The message gives the name as the page used it, not the address behind it.
  const refusal = { success: false, error: `安全限制: 不允许读取本机或内网地址（${REBOUND}）` };
  const url = rebound(secret);
  // Called directly, because `read` would serve its argument as a new page.
  expect(await readWebPage({ url }, (address) => address === '127.0.0.1')).toMatchObject(refusal);
  // One by one: the request of a shared worker counts for all pages that are open.
  for (const html of inside) expect(await read(`<p>正文</p>${html}`)).toMatchObject(refusal);
});

test('pages come through the system’s proxy, and the own network stays out of reach of both', async () => {
  // Stands for every host behind the proxy. It prints the Host header, so the text shows which
  // address was asked for.
  const outside = createServer(({ url, headers }, response) => {
    if (url === '/away') response.writeHead(302, { Location: 'http://10.0.0.1/status' });
    response.end(`<p>Host ${headers.host}</p><img src="http://10.0.0.1/picture"><script>
      fetch('http://192.168.1.1/fetch'); new WebSocket('ws://10.0.0.1/socket');</script>`);
  });
  await once(outside.listen(0, '127.0.0.1'), 'listening');
  const proxy = await startProxy((outside.address() as AddressInfo).port);
  desktop.others.proxy = proxy.url;
  // An address of nobody's that counts as public, since no name can be looked up here.
  const url = 'http://198.18.0.1/page';
  // Without the second argument the reader's own judgement of addresses applies.
  expect(await readWebPage({ url })).toMatchObject({ success: true, text: 'Host 198.18.0.1' });
  expect(await readWebPage({ url: 'http://198.18.0.1/away' })).toMatchObject({
    error: '安全限制: 不允许读取本机或内网地址（10.0.0.1）',
  });
  // The browser has some business of its own.
  const asked = proxy.asked.filter((line) => /^\w+ (http:\/\/)?[\d.]+[:/]/.test(line));
  expect(asked.filter((line) => !line.includes('favicon'))).toEqual([
    `GET ${url}`,
    'GET http://198.18.0.1/away',
  ]);
  // The same `pages` must now read directly, so the proxy setting can't be fixed at the browser's
  // first start.
  desktop.others.proxy = undefined;
  expect(await read('<p>直接</p>')).toMatchObject({ text: '直接' });
  proxy.close();
  outside.close();
});

test('a download is no page, and is not saved', async () => {
  const result = await read((response) =>
    response.writeHead(200, { 'Content-Disposition': 'attachment; filename=setup.exe' }).end('MZ'),
  );
  expect(result).toMatchObject({ success: false, error: expect.stringContaining('无法打开网页') });
  // The whole temporary root is searched, including the browser's data folders.
  expect(readdirSync(desktop.root, { recursive: true }).join()).not.toContain('setup.exe');
});

test('the two cookie stores last over a restart and share nothing', async () => {
  // Both stores use the same address, so cookies would show up in each other's answer if they were
  // shared.
  const url = serve('');
  for (const store of ['public', 'signed-in'] as const) {
    // `max-age` makes the cookie a lasting one; a session cookie would be gone after the restart
    // whatever the store does.
    await pages.run(url, `document.cookie = '${store}=1; max-age=3600'`, { store });
  }
  await pages.stop();
  // The next `run` starts the browser again after `stop`. Without a `store` the public one is
  // used.
  expect(await pages.run(url, 'document.cookie')).toBe('public=1');
  expect(await pages.run(url, 'document.cookie', { store: 'signed-in' })).toBe('signed-in=1');
});
