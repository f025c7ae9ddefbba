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
    String.raw`(?:${words.join('|')})[^\d，。；,;\n]{0,6}${NUMBER}`,
    'i',
  ).exec(text);
  return found ? toNumber(found) : undefined;
}

/** The first amount in front of the unit: "建筑面积约 1.2 万平方米" → 12000. */
export function amountBefore(text: string, unit: string): number | undefined {
  const found = new RegExp(String.raw`${NUMBER}\s*(?:${unit})`, 'i').exec(text);
  return found ? toNumber(found) : undefined;
}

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

function chineseNumber(word: string): number {
  const digits = '零一二三四五六七八九十';
  const digit = (letter: string) => (letter === '两' ? 2 : Math.max(0, digits.indexOf(letter)));
  const [tens, ones] = word.includes('十') ? word.split('十') : ['0', word];
  return (tens === '' ? 1 : digit(tens ?? '')) * 10 + (ones ? digit(ones) : 0);
}

export const yuan = (amount: number, decimals = 2) =>
  `¥${amount.toLocaleString('en-US', { minimumFractionDigits: decimals, maximumFractionDigits: decimals })}`;

export const cents = (amount: number) => Math.round((amount + Number.EPSILON) * 100) / 100;
