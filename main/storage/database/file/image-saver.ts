import { platform } from '#main/platform/index.ts';
import { logger } from '#main/support/logger.ts';
import { folderTrouble } from '#main/support/files/data-dir.ts';
import { warnUser } from '../../warn-user.ts';

/** After the last write; while writes keep coming, after the first unsaved one. */
const QUIET_MS = 2000;
const LATEST_MS = 5000;
const RETRY_MS = 5000;

export interface ImageSaver {
  /** Something was written: save it soon. */
  scheduleSave(): void;
  /** Writes what is not yet saved. */
  flushSave(): Promise<void>;
  /** Saves what is left before it returns, and stops. */
  finish(): void;
}

/** Has the database's whole image saved some time after each change. */
export function imageSaver(save: () => Promise<void>, saveNow: () => void): ImageSaver {
  let unsavedSince: number | undefined;
  let retryAt = 0;
  let failing = false;
  let saving = false;
  let stopped = false;
  let timer: NodeJS.Timeout | undefined;

  function plan(): void {
    clearTimeout(timer);
    if (saving || stopped || unsavedSince === undefined) return;
    const now = performance.now();
    const due = Math.min(QUIET_MS, unsavedSince + LATEST_MS - now);
    timer = setTimeout(() => void flushSave(), Math.max(0, due, retryAt - now));
  }

  function succeeded(): void {
    if (failing)
      platform.notices.show({ title: '本地数据已恢复保存', body: '之前的更改都已写入磁盘。' });
    failing = false;
    retryAt = 0;
  }

  function failed(error: unknown): void {
    logger.error('Database', 'Persist failed:', String(error));
    if (!failing) {
      warnUser(
        '本地数据暂时无法保存',
        `${folderTrouble(error)}。程序会继续运行并自动重试，恢复后新旧数据会自动合并。保存成功前请不要退出。`,
      );
    }
    failing = true;
    retryAt = performance.now() + RETRY_MS;
  }

  async function flushSave(): Promise<void> {
    if (saving || stopped || unsavedSince === undefined) return;
    const since = unsavedSince;
    unsavedSince = undefined;
    saving = true;
    try {
      await save();
      succeeded();
    } catch (error) {
      unsavedSince = since;
      // The end has saved it by itself.
      if (!stopped) failed(error);
    } finally {
      saving = false;
      plan();
    }
  }

  return {
    scheduleSave() {
      unsavedSince ??= performance.now();
      plan();
    },
    flushSave,
    finish() {
      const pending = saving || unsavedSince !== undefined;
      clearTimeout(timer);
      stopped = true;
      if (!pending) return;
      try {
        saveNow();
      } catch (error) {
        failed(error);
      }
    },
  };
}
