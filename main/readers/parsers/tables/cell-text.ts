import { SSF, type CellObject } from '@e965/xlsx';
import { twoDigits } from '#bridge/rules/local-day.ts';

const errorValues = new Map<unknown, string>([
  [0x00, '#NULL!'],
  [0x07, '#DIV/0!'],
  [0x0f, '#VALUE!'],
  [0x17, '#REF!'],
  [0x1d, '#NAME?'],
  [0x24, '#NUM!'],
]);

const inFull = new Intl.NumberFormat('en-US', { useGrouping: false, maximumSignificantDigits: 15 });

/** Every stored digit and no exponent; a fraction to the 15 digits of a spreadsheet, so that 0.1 + 0.2 is 0.3. */
function numberText(value: number): string {
  const text = String(value);
  const plain = !text.includes('e') && (text.length <= 15 || Number.isInteger(value));
  return plain ? text : inFull.format(value);
}

/** A sum of hours counts on past 24 ("[h]:mm"); a time of day doesn't ("h:mm"), and may have its date before it. */
type NumberKind = 'number' | 'date' | 'time' | 'hours';
const kinds = new Map<string, NumberKind>();

/** 星期四 is a day too, by a code that the library doesn't know. */
const WEEKDAY = /a{3}/i;

function kindOfFormat(format: string): NumberKind {
  if (WEEKDAY.test(format.replace(/"[^"]*"/g, ''))) return 'date';
  if (!SSF.is_date(format)) return 'number';
  const codes = format.replace(/"[^"]*"|\\.|\[(?![hms]+\])[^\]]*\]/gi, '');
  if (!/[hs]/i.test(codes) || /[yd]/i.test(codes)) return 'date';
  return codes.includes('[') ? 'hours' : 'time';
}

export function numberKind({ z, w = '' }: CellObject): NumberKind {
  // The built-in formats of Chinese Excel (2024年3月5日) come without a name, but are shown as dates.
  if (typeof z !== 'string') {
    if (/^\d+\/\d+\/\d+$/.test(w)) return 'date';
    return /^\d+:\d\d/.test(w) ? 'time' : 'number';
  }
  if (!kinds.has(z)) kinds.set(z, kindOfFormat(z));
  return kinds.get(z)!;
}

const clock = (seconds: number): string =>
  [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
    .map(twoDigits)
    .join(':');

/** Nobody adds up a year of hours in a cell that starts again at 24. */
const MOST_DAYS = 366;

/** Year first, and with the time of day where there is one. No time zone comes into it. */
function dateText(serial: number, kind: NumberKind, date1904: boolean): string | undefined {
  if (serial < 0) return undefined;
  const seconds = Math.round(serial * 86_400);
  const isDuration = kind === 'hours' || (kind === 'time' && serial < MOST_DAYS);
  if (isDuration || (serial < 1 && !date1904)) return clock(seconds);
  const date = SSF.parse_date_code(Math.floor(seconds / 86_400), { date1904 }) as {
    y: number;
    m: number;
    d: number;
  } | null;
  if (!date) return undefined;
  const day = `${date.y}-${twoDigits(date.m)}-${twoDigits(date.d)}`;
  return seconds % 86_400 === 0 ? day : `${day} ${clock(seconds % 86_400)}`;
}

/** `0012` of a column that shows its codes in four digits. */
const codeIn = ({ z, v }: CellObject): string | undefined =>
  typeof z === 'string' && /^0{2,}$/.test(z) && Number.isInteger(v) && Number(v) >= 0
    ? String(v).padStart(z.length, '0')
    : undefined;

/** The stored value, not the shown one: that is rounded, and a long number loses its digits. */
export function cellText(cell: CellObject | undefined, date1904: boolean): string {
  if (!cell || cell.t === 'z') return '';
  const { v: value } = cell;
  if (cell.t === 'e')
    return errorValues.get(value) ?? (value === undefined ? (cell.w ?? '') : '#N/A');
  if (typeof value === 'boolean') return value ? 'TRUE' : 'FALSE';
  if (typeof value !== 'number') return String(value ?? '');
  if (!Number.isFinite(value)) return '#NUM!';
  const kind = numberKind(cell);
  return (
    (kind !== 'number' && dateText(value, kind, date1904)) || codeIn(cell) || numberText(value)
  );
}

/** The largest figure that a spreadsheet keeps whole. Longer ones are codes. */
const MOST = 1e15;

/** A number as such, a share as "13%"; anything else as its text. */
export function typedCell(cell: CellObject | undefined, date1904: boolean): string | number {
  const value = cell?.v;
  const isNumber = cell?.t === 'n' && typeof value === 'number' && Math.abs(value) < MOST;
  if (!isNumber || numberKind(cell) !== 'number' || codeIn(cell)) return cellText(cell, date1904);
  const isShare = typeof cell.z === 'string' && cell.z.includes('%');
  return isShare ? `${numberText(value * 100)}%` : value;
}

export const textOfCell = (cell: string | number): string =>
  typeof cell === 'number' ? numberText(cell) : cell;
