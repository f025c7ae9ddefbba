/*
 * Keeps the ledger in one file per account, beside an older file that belongs to no account.
 * Reading hands that older file over: an account without a file of its own renames it to its own
 * name first. A missing file counts as no ledger, while other errors reach the caller.
 */
import { createHash } from 'node:crypto';
import { access, readFile, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { platform } from '../../platform/index.ts';
import { writeFileAtomic } from '../../support/files/atomic-file.ts';
import { isMissing, whenFree } from '../../support/files/locks.ts';

/** Beside the browser's own data: in the documents it might be another computer's, brought here by a shared folder. */
const fileCalled = (name: string): string => join(platform.folders.userData, `${name}.json`);
/** From before there were accounts: it goes to whoever opens it first. */
const oldFile = (): string => fileCalled('brand-ledger');
/**
 * The hash makes a file name of fixed length from any account text, whatever characters it has.
 */
const ledgerFile = (account?: string): string =>
  account === undefined
    ? oldFile()
    : fileCalled(`brand-ledger-${createHash('sha256').update(account).digest('hex').slice(0, 16)}`);

const unlessMissing = (error: unknown): null => {
  if (isMissing(error)) return null;
  throw error;
};

export async function readLedger(account?: string): Promise<string | null> {
  const file = ledgerFile(account);
  const isNew = await access(file).then(() => false, isMissing);
  // A second account finds the older file already gone, and the read below then gives null.
  if (isNew) await whenFree(() => rename(oldFile(), file), 5000).catch(unlessMissing);
  return whenFree(() => readFile(file, 'utf8'), 5000).catch(unlessMissing);
}

async function write(text: string, keepOld: boolean, account?: string): Promise<void> {
  const file = ledgerFile(account);
  // Must come before the write, which would replace the old text.
  if (keepOld) await rename(file, `${file}.unreadable-${Date.now()}`).catch(unlessMissing);
  await writeFileAtomic(file, text);
}

let lastWrite: Promise<void> = Promise.resolve();

export function writeLedger(text: string, keepOld = false, account?: string): Promise<void> {
  const written = write(text, keepOld, account);
  // The caller still gets a failure through the returned promise; waiting for the last write never
  // rejects.
  lastWrite = written.catch(() => {});
  return written;
}

export const finishLedgerWrite = (): Promise<void> => lastWrite;
