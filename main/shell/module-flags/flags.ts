import { readFileSync } from 'node:fs';
import type { ModuleFlag, ModuleFlags } from '#bridge/shell.ts';
import { writeFileAtomicSync } from '../../support/files/atomic-file.ts';
import { ownFile } from '../../support/files/data-dir.ts';
import { whenFreeSync } from '../../support/files/locks.ts';
import { logger } from '../../support/logger.ts';
import { rowOf } from '../../support/values/row-of.ts';

const DEFAULTS: Readonly<Record<ModuleFlag, boolean>> = {
  behaviorObserver: false,
  patternRecognizer: false,
  copilot: false,
};

let flags: ModuleFlags | undefined;

function load(): ModuleFlags {
  try {
    const stored: unknown = JSON.parse(
      whenFreeSync(() => readFileSync(ownFile('moduleFlags'), 'utf8')),
    );
    return { ...DEFAULTS, ...(stored as object) };
  } catch {
    return { ...DEFAULTS };
  }
}

const cached = (): ModuleFlags => (flags ??= load());

export const isFlag = (key: string): key is ModuleFlag => Object.hasOwn(DEFAULTS, key);

/** The value as stored: only `true` means on. */
export const getFlag = (key: ModuleFlag): unknown => rowOf(cached(), key);

export const getAllFlags = (): ModuleFlags => ({ ...cached() });

export function setFlag(key: ModuleFlag, value: unknown): void {
  const record = cached();
  record[key] = Boolean(value);
  try {
    writeFileAtomicSync(ownFile('moduleFlags'), JSON.stringify(record, null, 2));
  } catch (error) {
    logger.error('ModuleFlags', '持久化失败:', `${error}`);
  }
}
