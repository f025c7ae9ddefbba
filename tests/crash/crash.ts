import { fork } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import { setTimeout as wait } from 'node:timers/promises';

/** What a fresh start finds. */
export interface Opened {
  openMs: number;
  sound: boolean;
  count: number;
  last: number;
  /** Names of files set aside or left unfinished. */
  odd: string[];
}

export type Told = { opened: Opened } | { stored: number; at: number } | { notice: string };

/** A back end of its own that writes steadily into a folder. */
export function startWriter(
  documents: string,
  { megabytes = 0, uid }: { megabytes?: number; uid?: number } = {},
) {
  const stored: { number: number; at: number }[] = [];
  const notices: string[] = [];
  const child = fork(
    fileURLToPath(new URL('writer.ts', import.meta.url)),
    [documents, String(megabytes)],
    { execArgv: ['--import', 'tsx'], stdio: ['ignore', 'ignore', 'inherit', 'ipc'], uid },
  );
  const gone = new Promise<void>((resolve) => child.on('exit', () => resolve()));
  const opened = new Promise<Opened>((resolve, reject) => {
    child.on('message', (told: Told) => {
      if ('opened' in told) resolve(told.opened);
      else if ('notice' in told) notices.push(told.notice);
      else stored.push({ number: told.stored, at: told.at });
    });
    child.on('exit', (code) => reject(new Error(`the writer ended with code ${code}`)));
  });
  return {
    opened,
    notices,
    stored,
    /** Ends it without a chance to save; answers what it had stored up to so many milliseconds before. */
    async kill(before = 0): Promise<number> {
      const at = Date.now() - before;
      child.kill('SIGKILL');
      await gone;
      return stored.findLast((entry) => entry.at <= at)?.number ?? 0;
    },
  };
}

/** Writes for a while, dies at once, starts again: what should have been kept, and what was found. */
export async function killAndRestart(
  documents: string,
  lifeMs: number,
  megabytes = 0,
): Promise<{ due: number; written: number; found: Opened }> {
  const first = startWriter(documents, { megabytes });
  await first.opened;
  await wait(lifeMs);
  const due = await first.kill(6000);
  const next = startWriter(documents, { megabytes });
  const found = await next.opened;
  await next.kill();
  return { due, written: first.stored.at(-1)?.number ?? 0, found };
}
