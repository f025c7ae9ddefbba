import Papa from 'papaparse';
import { chineseEncodingOf } from '#bridge/rules/chinese-encoding.ts';

/** UTF-16 shows by its mark; what is no valid UTF-8 was saved by a Chinese spreadsheet or ERP program. */
export function decodeText(bytes: Uint8Array): string {
  if (bytes[0] === 0xff && bytes[1] === 0xfe) return new TextDecoder('utf-16le').decode(bytes);
  if (bytes[0] === 0xfe && bytes[1] === 0xff) return new TextDecoder('utf-16be').decode(bytes);
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    return new TextDecoder(chineseEncodingOf(bytes)).decode(bytes);
  }
}

/** The sign that the first line holds most often outside of quotes. */
function delimiterOf(text: string): string {
  const head = (/\S.*/.exec(text)?.[0] ?? '').replace(/"[^"]*"/g, '');
  const count = (sign: string) => head.split(sign).length;
  return [',', '\t', ';'].reduce((best, sign) => (count(sign) > count(best) ? sign : best));
}

/** Rows of cells as they are written, the head among them; blank lines are left out. Throws when quotes don't close. */
export function parseCsv(text: string, delimiter = delimiterOf(text)): string[][] {
  // Mixed line ends would leave "\r" in cells.
  const { data, errors } = Papa.parse<string[]>(text.replace(/\r\n?/g, '\n'), {
    delimiter,
    newline: '\n',
  });
  // An open quote swallows every line after it.
  const open = errors.find(({ type }) => type === 'Quotes');
  if (open) throw new Error(`第 ${(open.row ?? 0) + 1} 行的引号不完整`);
  return data.filter((row) => row.some((cell) => cell.trim() !== ''));
}
