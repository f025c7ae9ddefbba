import { UNSEEN_SIGNS } from './unseen-signs.ts';

/** Names that Windows keeps for devices, with any ending. */
const DEVICE = /^(con|prn|aux|nul|conin\$|conout\$|(com|lpt)[\d¹²³]) *(\.|$)/i;

/** Of the 255 that a name may have: its ending, a number and the ending of a partial file come on top. */
const MOST_BYTES = 220;

/** As much of the beginning as fits, in whole characters. */
function firstBytes(text: string, most: number): string {
  let bytes = 0;
  let end = 0;
  for (const sign of text) {
    bytes += sign <= '\x7f' ? 1 : sign <= '\u07ff' ? 2 : sign.length === 1 ? 3 : 4;
    if (bytes > most) break;
    end += sign.length;
  }
  return text.slice(0, end);
}

/** Before anything else is done with it: some of what follows takes its time with a very long one. */
const withoutMiddle = (text: string): string =>
  text.length > 2000 ? text.slice(0, 1000) + text.slice(-100) : text;

function shortened(name: string): string {
  const ending = /\.\w{1,10}$/.exec(name)?.[0] ?? '';
  return firstBytes(name.slice(0, name.length - ending.length), MOST_BYTES) + ending;
}

/** One name that every system takes, that leads nowhere else and shows its ending. */
export function safeFileName(text: string): string {
  const last = text.slice(Math.max(text.lastIndexOf('/'), text.lastIndexOf('\\')) + 1);
  const clean = withoutMiddle(last)
    .replaceAll(/\s+/g, ' ')
    // oxlint-disable-next-line no-control-regex -- names can't hold these signs
    .replaceAll(/[<>:"|?*\0-\x1f]/g, '_')
    .replaceAll(UNSEEN_SIGNS, '');
  const name = shortened(clean).replace(/[. ]+$/, '');
  if (name === '') return 'download';
  return DEVICE.test(name) ? `_${name}` : name;
}

/** Leaves room for the folder, a number and the ending: Excel opens no path of more than 218 signs. */
const MOST_STEM_BYTES = 120;

/** Any text as the part of a name before its ending. */
export function usableStem(text: string): string {
  const plain = text
    .replaceAll(/\s+/g, ' ')
    .replaceAll(UNSEEN_SIGNS, '')
    .replaceAll(/[/\\]/g, '_')
    .replace(/^[. ]+/, '');
  return safeFileName(firstBytes(plain, MOST_STEM_BYTES).replace(/[. ]+$/, '') || 'Kiv');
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
