import { spawn, type ChildProcess } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { once } from 'node:events';
import { chmodSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable } from 'node:stream';
import { setTimeout as wait } from 'node:timers/promises';
import { chromium, type Browser, type Page } from 'playwright-core';
import type { RunningService } from '#local-service/server.ts';
import { findBrowser } from '#main/platform/system/start/find-browser.ts';

const root = join(import.meta.dirname, '..');
export const dist = join(root, process.env['KIV_BUILD'] ?? 'dist');

/** A screen of its own, so that nothing on the machine's real one gets in the way. */
export async function startScreen(): Promise<{ display: string; stop: () => void }> {
  const screen = spawn(
    'Xvfb',
    ['-displayfd', '3', '-screen', '0', '1600x1000x24', '-nolisten', 'tcp'],
    { stdio: ['ignore', 'ignore', 'ignore', 'pipe'] },
  );
  const [name] = (await once(screen.stdio[3] as Readable, 'data')) as [Buffer];
  const display = `:${name.toString().trim()}`;
  const manager = spawn('openbox', [], {
    stdio: 'ignore',
    env: { ...process.env, DISPLAY: display },
  });
  return {
    display,
    stop: () => {
      manager.kill();
      screen.kill();
    },
  };
}

/** None that the system gives to whoever asks for any port: that one could be taken before it is used. */
export async function freePort(): Promise<number> {
  const port = randomInt(10_000, 32_000);
  const server = createServer().listen(port, '127.0.0.1');
  try {
    await once(server, 'listening');
  } catch {
    return freePort();
  }
  server.close();
  return port;
}

export async function until<Value>(
  what: string,
  look: () => Value | Promise<Value>,
  seconds = 40,
): Promise<NonNullable<Value>> {
  for (const end = Date.now() + seconds * 1000; Date.now() < end;) {
    const value = await look();
    if (value) return value;
    await wait(25);
  }
  throw new Error(`${what}: not within ${seconds} s`);
}

export interface Program {
  page: Page;
  /** The window in a browser that was started anew. */
  reconnect: () => Promise<Page | undefined>;
  browser: Browser;
  process: ChildProcess;
  /** The user's home folder, gone with `discard`. */
  home: string;
  output: () => string;
  /** Starts it a second time, as a click on its icon or on a link does. Answers the exit code. */
  startAgain: (...args: string[]) => Promise<number>;
  /** Quits as the system asks it to, and waits for the end. */
  quit: () => Promise<number>;
  /** Ends back end and browser at once, as a power cut does. */
  crash: () => Promise<void>;
}

export interface ProgramOptions {
  display: string;
  service: Pick<RunningService, 'origin'>;
  /** Another run's home folder, to start again with its data. */
  home?: string;
  args?: string[];
  env?: Record<string, string>;
  browserFlags?: string[];
  /** So long the program is left to itself first: being watched slows its start. */
  unwatchedMs?: number;
}

export const newHome = (): string => mkdtempSync(join(tmpdir(), 'kiv-home-'));
export const discard = (home: string): void => rmSync(home, { recursive: true, force: true });

/**
 * The built program in its real window. It opens no port itself: a wrapper around the browser adds one, through which
 * the test presses and reads what a user would.
 */
export async function startProgram(options: ProgramOptions): Promise<Program> {
  const { display, service, home = newHome(), args = [], browserFlags = [] } = options;
  const port = await freePort();
  const wrapper = join(home, 'browser.sh');
  writeFileSync(
    wrapper,
    `#!/bin/sh\nexec "${findBrowser()}" --remote-debugging-port=${port} ${browserFlags.join(' ')} "$@"\n`,
  );
  chmodSync(wrapper, 0o755);
  const runtime = join(home, 'run');
  mkdirSync(runtime, { recursive: true, mode: 0o700 });
  const env = {
    ...process.env,
    HOME: home,
    XDG_RUNTIME_DIR: runtime,
    XDG_CONFIG_HOME: join(home, '.config'),
    DISPLAY: display,
    KIV_BROWSER: wrapper,
    KIV_API_ORIGIN: service.origin,
    ...options.env,
  };
  const log = join(home, 'output.txt');
  const start = (...more: string[]): ChildProcess => {
    const child = spawn(process.execPath, [join(dist, 'main/launch.js'), ...more], { env });
    const keep = (text: Buffer): void => writeFileSync(log, text, { flag: 'a' });
    child.stdout.on('data', keep);
    child.stderr.on('data', keep);
    return child;
  };
  const child = start(...args);
  const output = (): string => readFileSync(log, 'utf8');
  const connect = (): Promise<Browser | undefined> =>
    chromium.connectOverCDP(`http://127.0.0.1:${port}`).catch(() => undefined);
  const windowOf = (browser: Browser | undefined): Page | undefined =>
    browser
      ?.contexts()
      .flatMap((context) => context.pages())
      .find((candidate) => candidate.url().startsWith('http://kiv-zidever.localhost/'));
  try {
    await wait(options.unwatchedMs ?? 0);
    const browser = await until('browser', connect);
    const page = await until('window', () => windowOf(browser));
    return {
      page,
      reconnect: async () => windowOf(await connect()),
      browser,
      process: child,
      home,
      output,
      startAgain: async (...more) => {
        const [code] = (await once(start(...more), 'exit')) as [number];
        return code;
      },
      quit: async () => {
        if (child.exitCode !== null) return child.exitCode;
        child.kill('SIGTERM');
        const [code] = (await once(child, 'exit')) as [number];
        return code;
      },
      crash: async () => {
        const tools = await browser.newBrowserCDPSession();
        const { processInfo } = await tools.send('SystemInfo.getProcessInfo');
        const gone = once(child, 'exit');
        for (const id of [child.pid!, ...processInfo.map((one) => one.id)])
          process.kill(id, 'SIGKILL');
        await gone;
      },
    };
  } catch (error) {
    child.kill('SIGKILL');
    throw new Error(`${String(error)}\n${output()}`, { cause: error });
  }
}
