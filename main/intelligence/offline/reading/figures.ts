import { NUMERAL, valueOf } from '#bridge/rules/numerals.ts';

/** What a number in a question counts. */
export type Unit = 'yuan' | 'years' | 'hours' | 'days' | 'share' | 'area' | 'date' | 'count';

export interface Figure {
  unit: Unit;
  value: number;
  at: number;
  end: number;
  /** 50 多万, 10-20 万: nothing can be calculated with it. */
  vague?: boolean;
  /** In another currency than yuan. */
  currency?: string;
  /** A date's year, month and day, as far as they were told. */
  date?: number[];
}

/** Numerals that count nothing. */
const NO_FIGURES =
  /n(?:\+|加)1|2n|[五三]险一金|一般(?!$)|第?[一二三四1-4]季度|[一二再][审]|一[次旦定些样直下起共律方边]|(?<![\d一二两三四五六七八九十百千])万一|[十百千]分(?!之)|第[一二三四五六七八九十百\d]+[条款项]|curb-?65|fev1|个(?:一|两)边|统一|唯一|星期[一二三四五六]|周[一二三四五六]|千万别|1[3-9]\d{9}|(?:1[3-9]|十[三四五六])薪/g;

const DATE =
  /((?:19|20)\d\d)(?:年(?:(\d{1,2})月(?:(\d{1,2})[日号]?)?|([初底末]))?|[-/.](\d{1,2})[-/.](\d{1,2}))(?!薪|度)/g;
const SHARE = /百分之(\d+(?:\.\d+)?|[一二三四五六七八九十]+)/g;

/** What stands behind a number, and what it says of it; the first that fits. */
const BEHIND: readonly [Unit, RegExp, factor?: number][] = [
  ['share', /^(?:%|个点|个百分点|点(?=$|\p{P}|的|税|专|普))/u, 0.01],
  ['area', /^(?:个?平方米?|个?平米|平(?![均台安时日])|m2)/u],
  ['hours', /^个?(?:小时|钟头|钟)/],
  ['days', /^[天日]/],
  ['date', /^(?:月(?![薪入工收])|号)/],
  [
    'count',
    /^(?:周?岁|倍|折(?![算现合成多])|[人名位](?!民币)|个(?!税|人(?:所得|[要怎交缴出]))|[次份套辆台级件张条间家])/,
  ],
];
const MONEY_BEHIND =
  /^(?:元|块钱?|圆|人民币|rmb)*(美元|美金|港[币纸元]|蚊|hkd|usd|欧元?|日元|英镑|澳门?元|葡币|新台币|台币|新币)?/;
const MONEY_BEFORE = /(hk\$|us\$|港[币元]|美[元金])$/;
/** 一年 behind 工作 is a time, behind 工资 it's a rhythm. */
const TIME_OF_WORK = /(?:工作|上班|入职|干|做|待|呆|龄|满|了|有|才|刚|签|租|借期|期限|约定)$/;

/** What is longer is no number: shortened sign by sign, a whole line of 一 would take seconds. */
const MOST_SIGNS = 40;

/** The last digit belongs to the time behind it: 三万五一个月, 月薪 1 万 3 年工龄 */
function numeralAt(text: string, at: number): string | undefined {
  const pattern = new RegExp(NUMERAL, 'y');
  pattern.lastIndex = at;
  let found = pattern.exec(text)?.[0] ?? '';
  const rest = text.slice(at + found.length);
  if (
    (/[万千百\d]一$/.test(found) && /^(?:个月|年|个人)/.test(rest)) ||
    (/[万千百kw][\d二两三四五六七八九]$/.test(found) &&
      (YEARS.test(rest) || /^(?:天|小时|岁|个(?!税|人)|[名位])/.test(rest)))
  )
    found = found.slice(0, -1);
  while (found && valueOf(found) === undefined)
    found = found.slice(0, Math.min(found.length - 1, MOST_SIGNS));
  // 百, 万 and w alone are words.
  return /^[百千万亿kw]+$/.test(found) ? undefined : found || undefined;
}

const LONGEST_LIFE = 60;
const YEARS =
  /^(?:个(?:月(半)?|(半)月)|年(?![薪终假入收底初度利化])(?:[零又]?(?:(半)|(\d+|[一二两三四五六七八九十]+)个月))?)(多)?/;

/** 4 年 8 个月, 三年半, 18 个月 */
function timeAt(text: string, at: number, numeral: string): Figure | 'none' | undefined {
  const end = at + numeral.length;
  const found = YEARS.exec(text.slice(end));
  if (!found) return undefined;
  const [words, halfBehind, halfBefore, half, months, more] = found;
  if (numeral === '一' && !TIME_OF_WORK.test(text.slice(0, at))) return 'none';
  const whole = words.startsWith('年') ? valueOf(numeral)! : valueOf(numeral)! / 12;
  const value =
    whole +
    (half ? 1 / 2 : 0) +
    (halfBehind || halfBefore ? 1 / 24 : 0) +
    (valueOf(months ?? '') ?? 0) / 12;
  return value > LONGEST_LIFE
    ? undefined
    : { unit: 'years', value, at, end: end + words.length, ...(more && { vague: true }) };
}

const MAY_BE_NEGATIVE = '(?:利润|总额|所得额?|盈利|税额?|vat|销售额|收入|开票|金额)(?:是|为|:)?';
const MINUS = new RegExp(`${MAY_BE_NEGATIVE}(?:[-−–]|负)[¥元]?$`);
const BRACKET = new RegExp(`${MAY_BE_NEGATIVE}\\(¥?$`);

/** 利润 -12 万, 销项税额（5,650.00）: in brackets only an amount with cents is below zero for certain. */
const isNegative = (before: string, numeral: string, rest: string): boolean =>
  MINUS.test(before) || (BRACKET.test(before) && /\.\d\d$/.test(numeral) && /^元?\)/.test(rest));

function figureAt(text: string, at: number, numeral: string): Figure | 'none' | undefined {
  const value = valueOf(numeral)!;
  const end = at + numeral.length;
  const isLarge = /[万亿kw千]/.test(numeral);
  const time = isLarge ? undefined : timeAt(text, at, numeral);
  if (time) return time;

  const rest = text.slice(end);
  const isVague =
    /^(?:多|几|来(?=[万元块])|-\d|[到至]\d)/.test(rest) || /\d[-到至]$|几$/.test(text.slice(0, at));
  const vague = isVague && { vague: true };
  const behind = isVague ? rest.replace(/^[多几来]/, '') : rest;
  for (const [unit, words, factor = 1] of BEHIND) {
    const [found] = words.exec(behind) ?? [];
    // 36.5 万个税 counts no pieces.
    if (!found || (isLarge && unit !== 'area' && !/^[人名位份件]/.test(found))) continue;
    if (unit === 'date' && value > 31) continue;
    if (numeral === '一' && unit === 'count' && !/^[人名位]|^个(?:孩子|小孩|娃)/.test(behind))
      return 'none';
    // 一天 300 块 says how often.
    if (numeral === '一' && unit === 'days' && /^\d/.test(behind.slice(found.length)))
      return 'none';
    const exact = Number((value * factor).toPrecision(12));
    return { unit, value: exact, at, end: end + found.length, ...vague };
  }
  const [money = '', currencyBehind] = MONEY_BEHIND.exec(behind) ?? [];
  if (!/\d/.test(numeral) && numeral.length === 1 && !money) return undefined;
  const currency = currencyBehind ?? MONEY_BEFORE.exec(text.slice(0, at))?.[1];
  const isBare = value < 50 && value > 0 && !money && !isLarge;
  // A loss isn't taxed as a profit would be: whoever tells one is asked what is meant.
  const unsure = isNegative(text.slice(0, at), numeral, rest) ? { vague: true } : vague;
  const figure = { value, at, end: end + money.length, ...unsure };
  return isBare
    ? { unit: 'count', ...figure }
    : { unit: 'yuan', ...figure, ...(currency && { currency }) };
}

const blank = (found: string): string => '\0'.repeat(found.length);

/** All numbers of a question that count something, in their order. */
export function figuresIn(question: string): Figure[] {
  const figures: Figure[] = [];
  const text = question
    .replace(NO_FIGURES, blank)
    .replace(DATE, (found, year, month = '', day = '', ...rest) => {
      const [end, otherMonth, otherDay, at] = rest as [string?, string?, string?, number?];
      const [edgeMonth, edgeDay] = end ? (end === '初' ? ['1', '1'] : ['12', '31']) : [];
      const date = [year, month || otherMonth || edgeMonth, day || otherDay || edgeDay]
        .filter(Boolean)
        .map(Number);
      figures.push({ unit: 'date', value: date[0]!, at: at!, end: at! + found.length, date });
      return blank(found);
    })
    .replace(SHARE, (found, share: string, at: number) => {
      figures.push({ unit: 'share', value: valueOf(share)! / 100, at, end: at + found.length });
      return blank(found);
    });
  for (const { 0: words, index: at } of text.matchAll(/半年|半个月/g)) {
    if (/[\d一二两三四五六七八九十年月]/.test(text[at - 1] ?? '')) continue;
    figures.push({
      unit: 'years',
      value: words === '半年' ? 1 / 2 : 1 / 24,
      at,
      end: at + words.length,
    });
  }
  for (let at = 0; at < text.length;) {
    const numeral = numeralAt(text, at);
    const figure = numeral && figureAt(text, at, numeral);
    if (typeof figure === 'object') figures.push(figure);
    at = typeof figure === 'object' ? figure.end : at + (numeral?.length ?? 1);
  }
  return figures.toSorted((a, b) => a.at - b.at);
}
