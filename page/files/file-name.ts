import { UNSEEN_SIGNS } from '#bridge/rules/unseen-signs.ts';

const NAME_AT_MOST = 80;

// oxlint-disable-next-line no-control-regex -- names can't hold these signs
const FORBIDDEN = /[/\\?%*:|"<>\0-\x1f]/g;

/** A title as the name of a file, without its ending, on any system. */
export const toSafeFileName = (title: string): string =>
  Array.from(title.trim().replaceAll(/\s+/g, ' ').replace(FORBIDDEN, '-').replace(UNSEEN_SIGNS, ''))
    .slice(0, NAME_AT_MOST)
    .join('') || '导出';

/** The same for a name with its ending, which is never cut off. */
export function cleanFileName(fileName: string): string {
  const ending = /\.\w{1,10}$/.exec(fileName)?.[0] ?? '';
  return toSafeFileName(fileName.slice(0, fileName.length - ending.length)) + ending;
}
