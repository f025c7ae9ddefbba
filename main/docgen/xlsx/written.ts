// Texts that say a share, a date or a time, as tables from elsewhere hold them.

/** A number that is shown in a way of its own, whatever its column holds. */
export interface Figure {
  value: number;
  /** Excel's code for it. */
  format: string;
}

const SHARE = /^(-?\d{1,12})(\.\d{1,6})?%$/;
const DAY = /^(\d{4})([-/.]|年)(\d\d?)(?:[-/.]|月)(\d\d?)日?(?: (\d\d?):(\d\d)(?::(\d\d))?)?$/;
const CLOCK = /^(\d{1,4}):([0-5]\d):([0-5]\d)$/;

const DAY_MS = 86_400_000;
/** The day from which on Excel counts as the calendar does: 1 March 1900, its 61st. */
const FIRST_SOUND_DAY = 61;
const DAYS_BEFORE_1970 = 25_569;
/** Excel keeps no more. */
const MOST_DIGITS = 15;

/** A minus sign as books print it, or in full width. */
export const withPlainMinus = (text: string): string =>
  /^[−－–]\d/.test(text) ? `-${text.slice(1)}` : text;

/** Most texts are no figure, and their first sign tells. */
const beginsFigure = (text: string): boolean => {
  const code = text.charCodeAt(0);
  return (code >= 48 && code <= 57) || code === 45;
};

function dayIn(text: string): Figure | undefined {
  const [, year, , month, day, hours, minutes = '0', seconds = '0'] = DAY.exec(text) ?? [];
  if (!year) return undefined;
  const midnight = new Date(Date.UTC(Number(year), Number(month) - 1, Number(day)));
  const isReal =
    midnight.getUTCMonth() + 1 === Number(month) && midnight.getUTCDate() === Number(day);
  if (!isReal) return undefined;
  const value = midnight.getTime() / DAY_MS + DAYS_BEFORE_1970;
  if (value < FIRST_SOUND_DAY) return undefined;
  if (!hours) return { value, format: 'yyyy-mm-dd' };
  const time = Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds);
  return { value: value + time / 86_400, format: 'yyyy-mm-dd hh:mm:ss' };
}

const COMPACT = /^(\d{4})(\d\d)(\d\d)(?:(\d\d)(\d\d)(\d\d))?$/;
/** Days of 1954 to 2064, as a spreadsheet counts them. */
const isSerial = (value: number): boolean => value >= 20_000 && value < 60_000;

/** In a column of dates: "20250305" as banks write it, or the number that is left of a date without its format. */
export function dayOfNumber(value: string | number): Figure | undefined {
  const [, year, month, day, hours, ...rest] = COMPACT.exec(String(value)) ?? [];
  if (year) return dayIn(`${year}-${month}-${day}${hours ? ` ${hours}:${rest.join(':')}` : ''}`);
  const serial = Number(value || NaN);
  if (!isSerial(serial)) return undefined;
  return { value: serial, format: serial % 1 ? 'yyyy-mm-dd hh:mm:ss' : 'yyyy-mm-dd' };
}

function clockIn(text: string): Figure | undefined {
  const [, hours, minutes, seconds] = CLOCK.exec(text) ?? [];
  if (!hours) return undefined;
  const value = (Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)) / 86_400;
  return { value, format: value < 1 ? 'hh:mm:ss' : '[h]:mm:ss' };
}

function shareIn(text: string): Figure | undefined {
  const [, whole, decimals = ''] = SHARE.exec(text) ?? [];
  if (!whole) return undefined;
  const value = Number((Number(whole + decimals) / 100).toPrecision(MOST_DIGITS));
  return { value, format: `0${decimals.replace(/\d/g, '0')}%` };
}

/** The share, day or time that a text says, if it is one. */
export function figureIn(text: string): Figure | undefined {
  if (!beginsFigure(text)) return undefined;
  return text.endsWith('%') ? shareIn(text) : (dayIn(text) ?? clockIn(text));
}
