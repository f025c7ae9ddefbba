import { safeFileName, usableStem } from '#bridge/rules/file-name.ts';
import { localDay, twoDigits } from '#bridge/rules/local-day.ts';

/** What the address calls the file. */
export function extractFileName(url: string): string {
  try {
    return safeFileName(decodeURIComponent(new URL(url).pathname.split('/').at(-1) ?? ''));
  } catch {
    return `download_${Date.now()}`;
  }
}

/** Such as Kiv_2026-03-05T08-09-10.xlsx, by the clock on the wall. */
export function generateFileName(format: string, prefix?: string): string {
  const now = new Date();
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].map(twoDigits).join('-');
  return `${usableStem(prefix ?? '')}_${localDay(now)}T${time}.${format}`;
}
