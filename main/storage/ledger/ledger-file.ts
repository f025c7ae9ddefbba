import { readFile, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { platform } from '../../platform/index.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { isMissing, whenFree } from '../../support/files/locks.ts';

/** Beside the browser's own data: in the documents it might be another computer's, brought here by a shared folder. */
const ledgerFile = (): string => join(platform.folders.userData, 'brand-ledger.json');

const unlessMissing = (error: unknown): null => {
  if (isMissing(error)) return null;
  throw error;
};

export const readLedger = (): Promise<string | null> =>
  whenFree(() => readFile(ledgerFile(), 'utf8'), 5000).catch(unlessMissing);

async function write(text: string, keepOld: boolean): Promise<void> {
  const file = ledgerFile();
  if (keepOld) await rename(file, `${file}.unreadable-${Date.now()}`).catch(unlessMissing);
  await writeFileAtomic(file, text);
}

let lastWrite: Promise<void> = Promise.resolve();

export function writeLedger(text: string, keepOld = false): Promise<void> {
  const written = write(text, keepOld);
  lastWrite = written.catch(() => {});
  return written;
}

export const finishLedgerWrite = (): Promise<void> => lastWrite;
