import { UNSEEN_SIGNS } from '#bridge/unseen-signs.ts';
import { firstBytes, safeFileName } from '../../shell/downloads/file-name.ts';

/** Leaves room for the folder, a number and the ending: Excel opens no path of more than 218 signs. */
const MOST_BYTES = 120;

/** Any text as the part of a name before its ending. */
export function usableStem(text: string): string {
  const plain = text
    .replaceAll(/\s+/g, ' ')
    .replaceAll(UNSEEN_SIGNS, '')
    .replaceAll(/[/\\]/g, '_')
    .replace(/^[. ]+/, '');
  return safeFileName(firstBytes(plain, MOST_BYTES).replace(/[. ]+$/, '') || 'Kiv');
}

/** Such as Kiv_2026-03-05T08-09-10.xlsx. */
export function generateFileName(format: string, prefix?: string): string {
  const stamp = new Date().toISOString().replaceAll(/[:.]/g, '-').slice(0, 19);
  return `${usableStem(prefix ?? '')}_${stamp}.${format}`;
}

/** Of a path only the last name counts; in a title such as "2025/2026 年报" the slash is a sign like any other. */
const LEADS_ELSEWHERE = /^([a-z]:)?[/\\]|(^|[/\\])\.\.?[/\\]/i;

/** A title or a name as one that every system takes, with the format's ending. */
export function usableFileName(wanted: string, format: string): string {
  const name = LEADS_ELSEWHERE.test(wanted) ? wanted.replace(/^.*[/\\]/s, '') : wanted;
  const ending = name.slice(-format.length - 1);
  if (ending.toLowerCase() !== `.${format}`) return `${usableStem(name)}.${format}`;
  return usableStem(name.slice(0, -ending.length)) + ending;
}
