import type { InputWords, Unit } from '#bridge/calculators/define.ts';
import { NUMERAL, valueOf } from '#bridge/rules/numerals.ts';

export interface Figure {
  is: 'figure';
  /** Nothing for a small number that counts something else, or stands for itself. */
  unit?: Unit;
  value: number;
}

/** A choice without a unit is told in words only. */
export const isFor = ({ unit, options }: InputWords, figure: Figure): boolean =>
  (unit ?? (options ? undefined : 'yuan')) === (figure.unit ?? 'none');

const AT = new RegExp(NUMERAL, 'y');
const TIME =
  /^(?:年(?![薪终底收])(?:(半)|[零又]?(\d+|[一二两三四五六七八九十]+)个月)?|个(半)?月(半)?)/;
const UNITS: readonly [Unit, RegExp, factor?: number][] = [
  ['share', /^(?:%|个点|个百分点)/, 0.01],
  ['area', /^(?:个?平方米?|个?平米?|m2)/],
  ['yuan', /^(?:块钱?|元钱?|圆|人民币|rmb)+整?/],
];
const LARGE = /[百千万亿kw]/;
/** A word alone, or a telephone number. */
const NO_AMOUNT = /^(?:[百千万亿kw]|1[3-9]\d{9}$)/;
const LOWEST_AMOUNT = 100;
/** 欠 10 万三个人 is no 103,000, but 月薪 1 万三个税 is 13,000. */
const COUNTED = /^(?:个(?!税|人所|所)|人(?![民工])|[名位家次笔件份期张套层间栋])/;
/** What is longer is no number. */
const MOST_SIGNS = 40;

interface Found {
  figure: Figure;
  end: number;
}

/** What may be the figure that begins here, and where it ends. */
export function figuresAt(text: string, at: number): Found[] {
  if (text.startsWith('半年', at))
    return [{ figure: { is: 'figure', unit: 'years', value: 1 / 2 }, end: at + 2 }];
  // The rest of a longer number, as of a telephone's, is none.
  if (/\d\d/.test(text.slice(at - 1, at + 1))) return [];
  AT.lastIndex = at;
  let [numeral = ''] = AT.exec(text) ?? [];
  if (numeral.length > MOST_SIGNS) return [];
  // 5000 一个月, 8000 五险一金
  while (numeral && valueOf(numeral) === undefined) numeral = numeral.slice(0, -1);
  // The last digit may begin the next word: 月薪 1 万 3 年工龄, 欠 10 万一直不还
  const short = /[万千k][\d一二两三四五六七八九]$/.test(numeral) && numeral.slice(0, -1);
  const isCount = numeral.endsWith('两') || COUNTED.test(text.slice(at + numeral.length));
  const numerals = short ? [short, ...(isCount ? [] : [numeral])] : [numeral];
  return numerals.flatMap((one) => figureOf(one, text, at) ?? []);
}

function figureOf(numeral: string, text: string, at: number): Found | undefined {
  const value = valueOf(numeral);
  if (!numeral || value === undefined || NO_AMOUNT.test(numeral)) return undefined;
  const end = at + numeral.length;
  const rest = text.slice(end, end + 12);

  const [calendar = ''] = /^(?:19|20)\d\d$/.test(numeral) ? (/^年度?/.exec(rest) ?? []) : [];
  if (calendar)
    return { figure: { is: 'figure', unit: 'year', value }, end: end + calendar.length };
  const time = LARGE.test(numeral) ? null : TIME.exec(rest);
  if (time) {
    const [words, half, months = '', ...halfMonth] = time;
    const years = words.startsWith('年')
      ? value + (half ? 1 / 2 : 0) + (valueOf(months) ?? 0) / 12
      : (value + (halfMonth.some(Boolean) ? 1 / 2 : 0)) / 12;
    return { figure: { is: 'figure', unit: 'years', value: years }, end: end + words.length };
  }
  for (const [unit, words, factor = 1] of UNITS) {
    const [found] = words.exec(rest) ?? [];
    if (found)
      return {
        figure: { is: 'figure', unit, value: Number((value * factor).toPrecision(12)) },
        end: end + found.length,
      };
  }
  const isAmount = value >= LOWEST_AMOUNT || LARGE.test(numeral) || value === 0;
  return { figure: { is: 'figure', ...(isAmount && { unit: 'yuan' as const }), value }, end };
}
