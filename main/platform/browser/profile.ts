import { readFileSync, readlinkSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { runProgram } from '../../support/programs/run-program.ts';
import { processOfMessageWindow } from '../system/os/windows/find-window.ts';

/** So long a browser may take that ends because its program has. */
const ENDING_MS = 3000;
const LOOK_MS = 50;

async function commandOf(pid: number): Promise<string> {
  try {
    if (process.platform === 'linux') return readFileSync(`/proc/${pid}/cmdline`, 'utf8');
    return (await runProgram('/bin/ps', ['-o', 'command=', '-p', `${pid}`])).text;
  } catch {
    return '';
  }
}

/** The process of the browser that has this profile open. */
async function holderOf(profile: string): Promise<number | undefined> {
  if (process.platform === 'win32') {
    return processOfMessageWindow('Chrome_MessageWindow', profile);
  }
  try {
    const holder = Number(/\d+$/.exec(readlinkSync(join(profile, 'SingletonLock')))?.[0]);
    // After a crash the number may have become somebody else's.
    return (await commandOf(holder)).includes(profile) ? holder : undefined;
  } catch {
    return undefined;
  }
}

function end(pid: number): void {
  try {
    process.kill(pid, 'SIGKILL');
  } catch {
    // It has gone by itself.
  }
}

/** Waits until nobody has the profile open, and ends who doesn't let go: it is ours alone. False when it was free. */
export async function freeProfile(profile: string): Promise<boolean> {
  for (let waited = 0; ; waited += LOOK_MS) {
    const holder = await holderOf(profile);
    if (holder === undefined || waited > 2 * ENDING_MS) return waited > 0;
    if (waited === ENDING_MS) end(holder);
    await wait(LOOK_MS);
  }
}
