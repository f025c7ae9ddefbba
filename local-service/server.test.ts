import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { request, type IncomingMessage } from 'node:http';
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { startService, type RunningService } from './server.ts';
import type { ServiceOptions } from './core/service.ts';

const running: RunningService[] = [];
afterEach(async () => {
  await Promise.all(running.splice(0).map((service) => service.close()));
});

async function start(options?: ServiceOptions) {
  const service = await startService(options);
  running.push(service);
  const post = async (path: string, body: unknown) => {
    const answer = await fetch(service.origin + path, {
      method: 'POST',
      body: JSON.stringify(body),
    });
    return { status: answer.status, headers: answer.headers, ...((await answer.json()) as Tokens) };
  };
  const whoami = async (token: string) => {
    const headers = { Authorization: `Bearer ${token}` };
    const path = '/api/v1/users/me/solution-role?solution_id=law-firm';
    return (await fetch(service.origin + path, { headers })).status;
  };
  return { service, post, whoami };
}

interface Tokens {
  access_token: string;
  refresh_token: string;
  role?: string;
  detail?: string;
}

const login = '/api/v1/users/login';
const refresh = '/api/v1/users/refresh';

test('each named address is refused for its own reason, any other signs in', async () => {
  const { post } = await start();
  const cases: [email: string, password: string, status: number, role?: string][] = [
    ['somebody@firm.example', 'secret', 200, 'user'],
    ['somebody@firm.example', 'short', 401],
    ['Staff@kiv.example ', 'secret', 200, 'kiv_staff'],
    ['admin@kiv.example', 'secret', 200, 'admin'],
    ['unverified@kiv.example', 'secret', 403],
    ['wrong@kiv.example', 'secret', 401],
    ['locked@kiv.example', 'secret', 423],
    ['error@kiv.example', 'secret', 500],
  ];
  for (const [email, password, status, role] of cases) {
    const answer = await post(login, { email, password });
    expect([email, answer.status, answer.role]).toEqual([email, status, role]);
    expect(Boolean(answer.detail)).toBe(status !== 200);
    expect(answer.headers.get('x-email-unverified')).toBe(status === 403 ? 'true' : null);
  }
});

test('signing up signs in at once, unless the address has to be confirmed or is taken', async () => {
  const { post, whoami } = await start();
  const signUp = (email: string) =>
    post('/api/v1/users/register', { email, password: 'secret', username: '新用户' });
  const first = await signUp('new@firm.example');
  expect(await whoami(first.access_token)).toBe(200);
  expect((await signUp('new@firm.example')).status).toBe(409);
  expect(await signUp('unverified@kiv.example')).toMatchObject({ status: 200 });
  expect((await signUp('unverified@kiv.example')).access_token).toBeUndefined();
});

test('an expired token is renewed, also by two requests at once', async () => {
  const { service, post, whoami } = await start();
  const { access_token, refresh_token } = await post(login, { email: 'a@b', password: 'secret' });
  expect(await whoami(access_token)).toBe(200);
  service.accounts.expire();
  expect(await whoami(access_token)).toBe(401);

  const renewed = await Promise.all([
    post(refresh, { refresh_token }),
    post(refresh, { refresh_token }),
  ]);
  for (const tokens of renewed) expect(await whoami(tokens.access_token)).toBe(200);
  expect((await post(refresh, { refresh_token: 'made-up' })).status).toBe(401);
});

test('access tokens end after the time that was set', async () => {
  const { post, whoami } = await start({ tokenSeconds: 0.05 });
  const { access_token } = await post(login, { email: 'a@b', password: 'secret' });
  await new Promise((done) => setTimeout(done, 80));
  expect(await whoami(access_token)).toBe(401);
});

test('with a data directory sessions survive a restart, and no token lies there in clear', async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'kiv-service-'));
  const first = await start({ dataDir });
  const tokens = await first.post(login, { email: 'a@b', password: 'secret' });
  await first.service.close();
  const stored = readFileSync(join(dataDir, 'service.json'), 'utf8');
  expect(stored).not.toContain(tokens.access_token);
  expect(stored).not.toContain(tokens.refresh_token);

  const second = await start({ dataDir });
  expect(await second.whoami(tokens.access_token)).toBe(200);
  rmSync(dataDir, { recursive: true });
});

test('the program, the own forms and tools are answered; no foreign page, and under no other name', async () => {
  const { service } = await start();
  const { port, host } = new URL(service.origin);
  const ask = async (headers: Record<string, string>) => {
    const asked = request({ port, path: '/api/health', headers: { host, ...headers } }).end();
    const [answer] = (await once(asked, 'response')) as [IncomingMessage];
    answer.resume();
    return [answer.statusCode, answer.headers['access-control-allow-origin']];
  };
  const open = async (headers: Record<string, string>) => {
    const socket = new WebSocket(`ws://${host}/ws/legal/chat`, { headers });
    socket.on('error', () => {});
    return Promise.race([
      once(socket, 'open').then(() => socket.terminate()),
      once(socket, 'unexpected-response').then(() => 403),
    ]);
  };
  const picture = { 'sec-fetch-site': 'cross-site', 'sec-fetch-dest': 'image' };
  const cases: [headers: Record<string, string>, welcome: boolean][] = [
    [{}, true],
    [{ origin: 'http://kiv-zidever.localhost' }, true],
    [{ origin: 'http://localhost:5173' }, true],
    [{ origin: service.origin }, true],
    [{ host: `localhost:${port}`, origin: `http://localhost:${port}` }, true],
    [{ ...picture, 'sec-fetch-dest': 'document' }, true],
    [picture, false],
    [{ origin: 'null' }, false],
    [{ origin: 'https://evil.example' }, false],
    [{ origin: 'http://kiv-zidever.localhost.evil.example' }, false],
    [{ host: `evil.example:${port}`, origin: `http://evil.example:${port}` }, false],
    [{ host: `127.0.0.1.evil.example:${port}` }, false],
  ];
  for (const [headers, welcome] of cases) {
    const allowed = welcome ? headers['origin'] : undefined;
    expect([headers, await ask(headers)]).toEqual([headers, [welcome ? 200 : 403, allowed]]);
    expect([headers, await open(headers)]).toEqual([headers, welcome ? undefined : 403]);
  }
});

test('what is no JSON record, too large or unknown is refused', async () => {
  const { service } = await start();
  const post = async (body: string, path = login) =>
    (await fetch(service.origin + path, { method: 'POST', body })).status;
  expect(await post('{"email":')).toBe(400);
  expect(await post('[1]')).toBe(400);
  expect(await post(`{"email":"${'x'.repeat(3_000_000)}"}`)).toBe(413);
  expect(await post('{}', '/api/nothing/here/at/all')).toBe(404);
});

test('the web sign-in hands its tokens back in a link of the program', async () => {
  const { service, whoami } = await start();
  const enter = async (email: string) => {
    const body = new URLSearchParams({ email, password: 'secret', ref: 'abc' });
    return (await fetch(`${service.origin}/user/login`, { method: 'POST', body })).text();
  };
  const link = /href="(kiv-zidever:[^"]+)"/.exec(await enter('demo@kiv.example'))?.[1];
  const { host, searchParams } = new URL(link!.replaceAll('&amp;', '&'));
  expect([host, searchParams.get('email'), searchParams.get('ref')]).toEqual([
    'auth',
    'demo@kiv.example',
    'abc',
  ]);
  expect(await whoami(searchParams.get('token')!)).toBe(200);
  expect(await enter('"><script>@x')).not.toContain('"><script>');
});

test('as a process of its own it names its address and ends with its standard input', async () => {
  const entry = join(import.meta.dirname, 'index.ts');
  const child = spawn(process.execPath, ['--import', 'tsx', entry, '--port', '0']);
  const [line] = (await once(child.stdout, 'data')) as [Buffer];
  const { origin } = JSON.parse(line.toString()) as { origin: string };
  expect((await fetch(`${origin}/api/health`)).ok).toBe(true);
  child.stdin.end();
  expect(await once(child, 'exit')).toEqual([0, null]);
});
