import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, rmSync, statSync, utimesSync, writeFileSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { build } from 'esbuild';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { meetingPlace, singleInstance, type Instance } from './instance.ts';

// Real programs take their time on a busy machine.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

const folder = mkdtempSync(join(tmpdir(), 'kiv-instance-'));
const starter = join(folder, 'start.mjs');
let data: string;
let here: Instance[] = [];
const children = new Set<ReturnType<typeof spawn>>();

const instance = (): Instance => {
  const made = singleInstance(() => data);
  here.push(made);
  return made;
};

/** A start of the program as a process of its own; answers whether it was the first. */
async function start(...args: string[]) {
  const child = spawn(process.execPath, [starter, data, ...args], {
    stdio: ['pipe', 'pipe', 'inherit'],
  });
  children.add(child);
  const [line] = (await once(createInterface(child.stdout), 'line')) as [string];
  return { child, first: line === 'true' };
}

beforeAll(async () => {
  await build({
    stdin: {
      contents: `import { singleInstance } from './instance.ts';
        const [data, ...args] = process.argv.slice(2);
        console.log(await singleInstance(() => data).claim(args));
        process.stdin.resume();`,
      resolveDir: import.meta.dirname,
    },
    bundle: true,
    platform: 'node',
    format: 'esm',
    packages: 'external',
    outfile: starter,
  });
});
beforeEach(() => {
  data = mkdtempSync(join(folder, 'data-'));
});
afterEach(async () => {
  await Promise.all(here.map((made) => made.release()));
  here = [];
  for (const child of children) child.kill('SIGKILL');
  children.clear();
});
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test('a second start hands its arguments to the first, and another user’s data is another program', async () => {
  const first = instance();
  expect(await first.claim([])).toBe(true);
  const heard = new Promise<string[]>((resolve) => {
    first.onSecond(resolve);
  });
  const link = 'kiv-desktop://auth?token=0123456789&name=王芳';
  expect(await start('--quiet', link)).toMatchObject({ first: false });
  expect(await heard).toEqual(['--quiet', link]);

  data = mkdtempSync(join(folder, 'data-'));
  expect(await instance().claim([])).toBe(true);
});

test('of ten starts at once after a crash exactly one goes on', { tags: 'linux' }, async () => {
  const crashed = await start();
  crashed.child.kill('SIGKILL');
  await once(crashed.child, 'exit');
  expect(statSync(meetingPlace(data)).isSocket()).toBe(true);
  const starts = await Promise.all(Array.from({ length: 10 }, () => start()));
  expect(starts.filter(({ first }) => first)).toHaveLength(1);
});

test('a program that is too busy to answer keeps its place', { tags: 'linux' }, async () => {
  const busy = await start();
  busy.child.kill('SIGSTOP');
  expect(await instance().claim([])).toBe(false);
  busy.child.kill('SIGCONT');
  expect(await instance().claim([])).toBe(false);
});

test('the place is free after release, and a stranger’s words are no arguments', async () => {
  const first = instance();
  await first.claim([]);
  const heard: string[][] = [];
  first.onSecond((args) => heard.push(args));
  for (const words of ['', 'hello', '{"args":1}']) {
    const socket = connect(meetingPlace(data)).resume();
    socket.end(words);
    await once(socket, 'close');
  }
  expect(heard).toEqual([]);
  await first.release();
  expect(await instance().claim([])).toBe(true);
});

test('who starts while the first one quits waits for its end and then goes on', async () => {
  const first = instance();
  await first.claim([]);
  const heard: string[][] = [];
  first.onSecond((args) => heard.push(args));
  first.leave();
  let second: boolean | undefined;
  const claimed = instance()
    .claim(['late'])
    .then((is) => (second = is));
  await new Promise((resolve) => {
    setTimeout(resolve, 200);
  });
  expect(second).toBeUndefined();
  await first.release();
  expect(await claimed).toBe(true);
  expect(heard).toEqual([]);
});

test('a connection that closes without an answer was to a program on its way out', async () => {
  const leaving = createServer((socket) => {
    leaving.close();
    socket.destroy();
  });
  await once(leaving.listen(meetingPlace(data)), 'listening');
  expect(await instance().claim([])).toBe(true);
});

test.each([-3600, 3600])(
  'a gate left behind %i s from now keeps nobody out',
  { tags: 'linux' },
  async (seconds) => {
    const gate = `${meetingPlace(data)}.gate`;
    mkdirSync(gate);
    const time = Date.now() / 1000 + seconds;
    utimesSync(gate, time, time);
    expect(await instance().claim([])).toBe(true);
  },
);

test('the name of the pipe on Windows stays the same, and does not follow from the folder', () => {
  const name = meetingPlace(data, 'win32');
  expect(name).toMatch(/^\\\\\.\\pipe\\kiv-zidever-\w{24}$/);
  expect(meetingPlace(data, 'win32')).toBe(name);
  // As a crash may leave it.
  writeFileSync(join(data, 'instance-secret'), '');
  const renewed = meetingPlace(data, 'win32');
  expect(renewed).not.toBe(name);
  expect(meetingPlace(data, 'win32')).toBe(renewed);
});

test('data in a folder too deep for a socket still has one place', { tags: 'linux' }, async () => {
  data = join(data, '很深的文件夹'.repeat(6));
  mkdirSync(data, { recursive: true });
  expect(meetingPlace(data).length).toBeLessThan(100);
  expect(await instance().claim([])).toBe(true);
  expect(await instance().claim([])).toBe(false);
  rmSync(join(meetingPlace(data), '..'), { recursive: true });
});
