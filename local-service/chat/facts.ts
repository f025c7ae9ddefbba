/** Reads the figures that a question states, so that its answer can reckon with them. */

const UNITS: Record<string, number> = {
  万: 10_000,
  萬: 10_000,
  w: 10_000,
  千: 1_000,
  k: 1_000,
  亿: 100_000_000,
  億: 100_000_000,
};
const NUMBER = String.raw`([\d,]+(?:\.\d+)?)\s*([亿億万萬千]|[wk](?![a-z]))?`;

/** The amount that stands soon after one of the words: "月薪 1.2 万" → 12000. */
export function amountAfter(text: string, words: string[]): number | undefined {
  const found = new RegExp(
    // 工资 15 号发 states a day.
    String.raw`(?:${words.join('|')})[^\d，。；,;\n]{0,6}${NUMBER}(?![\d.,]*\s*[%号日])`,
    'i',
  ).exec(text);
  return found ? toNumber(found) : undefined;
}

/** The first amount in front of the unit: "建筑面积约 1.2 万平方米" → 12000. */
export function amountBefore(text: string, unit: string): number | undefined {
  const found = new RegExp(String.raw`${NUMBER}\s*(?:${unit})`, 'i').exec(text);
  return found ? toNumber(found) : undefined;
}

/** The share that belongs to one of the words: "退货率 22%", "6% 的佣金", "佣金 8 个点" → 0.08. */
export function shareOf(text: string, words: string[]): number | undefined {
  const name = `(?:${words.join('|')})`;
  const share = String.raw`(\d+(?:\.\d+)?)\s*(?:%|个点)`;
  // What stands between them must not be the name of another share.
  const found =
    new RegExp(String.raw`${name}[^\d，。；,;\n率佣退]{0,6}${share}`, 'i').exec(text) ??
    new RegExp(String.raw`${share}的?\s*${name}`, 'i').exec(text);
  return found ? Number(found[1]) / 100 : undefined;
}

export const percent = (share: number) => `${cents(share * 100)}%`;

/** The first sum of money, wherever it stands: "付了 2260 元" → 2260. Counts and dates are none. */
export function firstAmount(text: string): number | undefined {
  for (const found of text.matchAll(new RegExp(String.raw`(?<![\d.,第-])${NUMBER}`, 'gi'))) {
    const after = text.slice(found.index + found[0].length).trimStart();
    const isSum = found[2]
      ? !/^[平㎡人家张]/.test(after)
      : !/^[%年月日号天人个家张户份笔次平㎡]/.test(after);
    if (isSum && (found[2] || /^[元块]/.test(after) || toNumber(found) >= 100))
      return toNumber(found);
  }
  return undefined;
}

/** Whether it is about a special VAT invoice; the kind that is named first counts. */
export const asksSpecial = (text: string): boolean =>
  /(专票|专用发票)|普票|普通发票/.exec(text)?.[1] !== undefined;

function toNumber([, digits = '', unit = '']: RegExpExecArray): number {
  const value = Number(digits.replaceAll(',', '')) * (UNITS[unit.toLowerCase()] ?? 1);
  return Math.round(value * 100) / 100;
}

/** How long something lasted, in months: "三年半", "2 年 7 个月", "5个月". */
export function monthsIn(text: string): number | undefined {
  const plain = text.replace(
    /[一二两三四五六七八九十]+(?=\s*(?:年|个?月))/g,
    (word) => `${chineseNumber(word)}`,
  );
  const found = /(?:(\d+(?:\.\d+)?)\s*年\s*(半)?)?\s*(?:零|又)?\s*(?:(\d+)\s*个月)?/g;
  for (const [whole, years, half, months] of plain.matchAll(found)) {
    // A calendar year is no length of time.
    if (!whole || Number(years ?? 0) > 60) continue;
    const sum = Number(years ?? 0) * 12 + (half ? 6 : 0) + Number(months ?? 0);
    if (sum > 0) return Math.round(sum);
  }
  return undefined;
}

/** "四十七万三千", "两万五" and "1万2" as people say them, in digits. Numbers of clauses stay as they are. */
export const withDigits = (text: string): string =>
  text
    .replace(/(?<![第几数])[一二两三四五六七八九十][零一二两三四五六七八九十百千万萬]*/g, (word) =>
      /[百千万萬]/.test(word) ? `${chineseNumber(word)}` : word,
    )
    .replace(
      /(?<![\d.])(\d+)[万萬](\d)千?(?![\d.,%年月天日个人万千])/g,
      (_, whole: string, rest: string) => `${Number(whole) * 10_000 + Number(rest) * 1_000}`,
    );

const DIGITS = '零一二三四五六七八九';
const TENS: Record<string, number> = { 十: 10, 百: 100, 千: 1_000, 万: 10_000, 萬: 10_000 };

function chineseNumber(word: string): number {
  let [whole, part, digit, unit] = [0, 0, 0, 1];
  for (const letter of word.replaceAll('两', '二')) {
    const tens = TENS[letter];
    if (!tens) {
      digit = DIGITS.indexOf(letter);
      if (digit === 0) unit = 1;
      continue;
    }
    if (tens === 10_000) {
      whole = (part + digit) * tens;
      part = 0;
    } else part += (digit || 1) * tens;
    digit = 0;
    unit = tens;
  }
  // "两万五" is 25,000, "十五" is 15.
  return whole + part + digit * (unit > 10 ? unit / 10 : 1);
}

const DAY = 24 * 3600_000;
const SPOKEN_DAYS: Record<string, number> = { 前天: -2, 昨天: -1, 今天: 0, 刚刚: 0 };

/** Today in China, as midnight UTC: dates are counted without clocks. */
export const today = (): number => Math.floor((Date.now() + 8 * 3600_000) / DAY) * DAY;

/** The first day that a text names: "2022年11月5日", "2022-11-05", "昨天". */
export function dayIn(text: string): number | undefined {
  const found = /(\d{4})\s*[年./-]\s*(\d{1,2})\s*[月./-]\s*(\d{1,2})/.exec(text);
  if (found) return Date.UTC(Number(found[1]), Number(found[2]) - 1, Number(found[3]));
  const spoken = Object.keys(SPOKEN_DAYS).find((word) => text.includes(word));
  return spoken === undefined ? undefined : today() + SPOKEN_DAYS[spoken]! * DAY;
}

export const daysLater = (day: number, days: number): number => day + days * DAY;

/** Years after a 29 February, it is the 28th. */
export function yearsLater(day: number, years: number): number {
  const date = new Date(day);
  date.setUTCFullYear(date.getUTCFullYear() + years);
  return date.getUTCDate() === new Date(day).getUTCDate() ? date.getTime() : date.setUTCDate(0);
}

export const dayName = (day: number): string =>
  new Date(day).toLocaleDateString('zh-CN', {
    timeZone: 'UTC',
    year: 'numeric',
    month: 'long',
    day: 'numeric',
    weekday: 'long',
  });

export const yuan = (amount: number, decimals = 2) =>
  `¥${amount.toLocaleString('en-US', { minimumFractionDigits: decimals, maximumFractionDigits: decimals })}`;

export const cents = (amount: number) => Math.round((amount + Number.EPSILON) * 100) / 100;
