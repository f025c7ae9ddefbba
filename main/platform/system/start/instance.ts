import { createHash, randomBytes } from 'node:crypto';
import { chmodSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { connect, createServer, type Server, type Socket } from 'node:net';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import type { Listen } from '../../platform.ts';
import { signal } from '../../signal.ts';
import { letOthersComeForward } from '../os/windows/foreground.ts';

export interface Instance {
  /** True for the first start. False when one runs already: it then has our arguments. */
  claim(args?: string[]): Promise<boolean>;
  onSecond: Listen<[args: string[]]>;
  /** Whoever starts from now on waits for the release and is then the first. */
  leave(): void;
  release(): Promise<void>;
}

/** The system's limit for the name of a socket is 104 bytes on macOS, 108 on Linux. */
const LONGEST = 100;

const codeOf = (error: unknown): string | undefined => (error as NodeJS.ErrnoException).code;

/** Made by the first start ever, and readable only by this user. */
function instanceSecret(userData: string): string {
  const file = join(userData, 'instance-secret');
  for (let attempt = 1; ; attempt += 1) {
    try {
      // An empty one is being written by another start, or was left by a crash: then it is replaced.
      const flag = attempt < 20 ? 'wx' : 'w';
      writeFileSync(file, randomBytes(16).toString('hex'), { flag, mode: 0o600 });
    } catch (error) {
      if (codeOf(error) !== 'EEXIST') throw error;
    }
    const secret = readFileSync(file, 'utf8');
    if (secret) return secret;
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 10);
  }
}

/**
 * Whoever would work on the same data uses the same address. Where all users share the names, it holds a secret: who
 * could work it out and listened first would get the sign-in link.
 */
export function meetingPlace(userData: string, system: string = process.platform): string {
  const path = join(userData, 'instance');
  if (system !== 'win32' && Buffer.byteLength(path) <= LONGEST) return path;
  const seed = userData.toLowerCase() + instanceSecret(userData);
  const id = createHash('sha256').update(seed).digest('hex').slice(0, 24);
  if (system === 'win32') return `\\\\.\\pipe\\kiv-zidever-${id}`;
  return `/tmp/kiv-zidever-${process.getuid?.()}-${id}/instance`;
}

type Found = 'taken' | 'leaving' | 'nobody';
/** What the running program answers when it has our arguments. A connection that closes without it was given up. */
const TAKEN: Found = 'taken';

/** Hands the arguments to the running program, if there is one that stays. */
function passOn(place: string, args: string[]): Promise<Found> {
  return new Promise((resolve, reject) => {
    const socket = connect(place).setEncoding('utf8');
    let answer = '';
    socket.on('data', (part) => {
      answer += String(part);
    });
    socket.once('connect', () => {
      letOthersComeForward();
      socket.write(`${JSON.stringify(args)}\n`);
      // A busy program reads them later; it holds the place all the same.
      socket.setTimeout(3000, () => {
        resolve('taken');
        socket.destroy();
      });
      socket.on('close', () => resolve(answer === TAKEN ? 'taken' : 'leaving'));
    });
    socket.on('error', (error) => {
      const code = codeOf(error) ?? '';
      if (['ENOENT', 'ECONNREFUSED'].includes(code)) resolve('nobody');
      else if (['ECONNRESET', 'EPIPE'].includes(code)) resolve('leaving');
      else reject(error);
    });
  });
}

function listen(place: string, take: (socket: Socket) => void): Promise<Server | undefined> {
  return new Promise((resolve, reject) => {
    const server = createServer(take);
    server.once('error', (error) => {
      if (codeOf(error) === 'EADDRINUSE') resolve(undefined);
      else reject(error);
    });
    server.listen(place, () => {
      server.unref();
      resolve(server);
    });
  });
}

/** How long a program that is quitting may take, and a start that looks for the place. */
const CLAIM_TIMEOUT_MS = 12_000;

/** Only one start at a time looks whether the place is free, clears it and takes it. */
async function alone<Result>(gate: string, work: () => Promise<Result>): Promise<Result> {
  for (;;) {
    try {
      mkdirSync(gate);
      break;
    } catch (error) {
      if (codeOf(error) !== 'EEXIST') throw error;
    }
    try {
      const age = Date.now() - statSync(gate).mtimeMs;
      // Left behind by a start that was killed, perhaps before the clock was set back.
      if (age > 15_000 || age < -1000) rmSync(gate, { recursive: true });
    } catch {
      // Somebody else was faster.
    }
    await wait(15);
  }
  try {
    return await work();
  } finally {
    rmSync(gate, { recursive: true, force: true });
  }
}

/** Undefined when it was not one of our starts that spoke. */
function argumentsIn(text: string): string[] | undefined {
  try {
    const args: unknown = JSON.parse(text);
    return Array.isArray(args) ? args.map(String) : undefined;
  } catch {
    return undefined;
  }
}

/** One running program for each user's data. */
export function singleInstance(userData: () => string): Instance {
  const second = signal<[string[]]>();
  let server: Server | undefined;
  let leaving = false;

  const take = (socket: Socket): void => {
    let text = '';
    socket.setEncoding('utf8');
    socket.on('error', () => {});
    socket.on('data', (part: string) => {
      text += part;
      if (text.length > 1_000_000) socket.destroy();
      // A pipe of Windows can't be closed in one direction only, so a line's end says that this was all.
      if (!part.endsWith('\n')) return;
      socket.end(leaving ? '' : TAKEN);
      if (leaving) return;
      const args = argumentsIn(text);
      if (args) second.emit(args);
    });
  };

  const claimAt = async (place: string, args: string[]): Promise<boolean> => {
    for (const end = Date.now() + CLAIM_TIMEOUT_MS; Date.now() < end;) {
      const found = await passOn(place, args);
      if (found === 'taken') return false;
      if (found === 'leaving') {
        await wait(30);
        continue;
      }
      // A socket that nobody answers on was left by a crash.
      if (process.platform !== 'win32') rmSync(place, { force: true });
      server = await listen(place, take);
      if (server) return true;
    }
    throw new Error('无法确认程序是否已在运行，请稍后重试。');
  };

  return {
    onSecond: second.listen,
    claim: async (args = process.argv.slice(2)) => {
      const place = meetingPlace(userData());
      // A pipe's name goes with its owner, so it is never left behind.
      if (process.platform === 'win32') return claimAt(place, args);
      const folder = join(place, '..');
      mkdirSync(folder, { recursive: true, mode: 0o700 });
      const first = await alone(`${place}.gate`, () => claimAt(place, args));
      if (first) chmodSync(place, 0o600);
      return first;
    },
    leave: () => {
      leaving = true;
    },
    release: () =>
      new Promise((resolve) => {
        if (server) server.close(() => resolve());
        else resolve();
        server = undefined;
      }),
  };
}
