import { WAGE, type InputWords } from '#bridge/calculators/define.ts';
import { FIRST_YEAR } from '../../../calc/rates/reliefs.ts';
import { MAINLAND_PLACES } from '../../../support/values/places.ts';
import { simplified } from '../../../support/values/simplified.ts';
import { figuresAt, type Figure } from './figures.ts';
import { HARMLESS } from './harmless.ts';
import { split, type Piece } from './split.ts';

export type Inputs = Readonly<Record<string, InputWords>>;

type Word =
  | {
      is: 'label';
      input: string;
      name?: string;
      /** The names of what is in its amount already. */
      holds?: readonly string[];
      loose?: boolean;
      verb?: boolean;
    }
  /** 没交社保: its amount is 0. */
  | { is: 'none'; input: string }
  | { is: 'choice'; input: string; value: string }
  /** 每月, 一年: what an amount beside it is for. */
  | { is: 'rhythm'; years: number }
  /** 扣 before an amount: it comes off the wage. */
  | { is: 'deducts' }
  /** 去年, counted from this one. */
  | { is: 'calendar'; years: number }
  /** Names what is asked for: an amount behind it is an answer, and none to reckon from. */
  | { is: 'result' }
  /** Belongs to the matter; what it says of a time isn't known. */
  | { is: 'matter' }
  | { is: 'harmless' };
export type Token = Word | Figure | { is: 'end' } | { is: 'unknown'; text: string };

/** Which inputs a question may fill, and what else is said with them. */
export interface Vocabulary {
  inputs: Inputs;
  /** What the question is for: 个税, 诉讼费. */
  results: string;
  /** Said of this matter only, without changing the sum. */
  words: string;
  /** What an amount without a name is. */
  alone?: string | undefined;
  /** Puts what was told where it belongs, once all of it is known. */
  settled?: (told: Record<string, number | string>) => Record<string, number | string>;
  /** What the messages before have told. */
  known?: Readonly<Record<string, number | string>>;
}

/** A blank parts two numbers and two words: 月薪 8000 3 年 被辞退. One digit more still belongs to 1 万 8. */
const PARTING_BLANK =
  /(?<=[\d万千百亿kw])\s+(?=\d{2}|\d\s*[年个]|2n)|(?<=(?![零一二两三四五六七八九十百千万亿])\p{Script=Han})\s+(?=(?![零一二两三四五六七八九十百千万亿])\p{Script=Han})/gu;

/** 2021年3月入职, 入职时间2021-03-15; but who was dismissed 上个月 has worked less. */
const JOINED =
  /(?<![上下]个?月.*)(入职(?:时间|日期)?[是为:]?)?((?:19|20)\d\d)[年./-](1[0-2]|0?[1-9])(?:[月./-](?:(\d\d?)[日号]?)?)?(入职|进公司)?(?!.*[上下]个?月)/g;

/** 19 年入职 tells when, and 入职 19 年 how long. */
const JOINING_YEAR = /(?<!\d)(\d\d)\s*年\s*(?=入职|进公司)/g;
const OTHER_YEARS = /(?<!\d)(\d\d)\s*年(?!\s*(?:入职|进公司))/g;

/** Beside 19 年入职, 25 年 is a date, too: nobody has worked as long since then. 10 年入职 15 年被裁 is told by its words. */
function withoutJoiningYear(text: string): string {
  const [first] = text.matchAll(JOINING_YEAR);
  if (!first) return text;
  const since = (year: number): number => (year - Number(first[1]) + 100) % 100;
  const longest = since(new Date().getFullYear() % 100);
  const isDate = (year: number, before: string, behind: string): boolean =>
    since(year) <= longest &&
    (year > longest + 1 ||
      (/(^|[\d,;、。]|入职|进公司)\s*$/.test(before) && /^\s*(被|辞|裁|公司)/.test(behind)));
  return text
    .replace(OTHER_YEARS, (said, year: string, at: number) => {
      if (!isDate(Number(year), text.slice(0, at), text.slice(at + said.length))) return said;
      // A year before 2020 can't be read, and would make all of the question unclear.
      return Number(`20${year}`) < FIRST_YEAR ? '' : `,20${said}`;
    })
    .replace(JOINING_YEAR, '');
}

/** 高档标准, 高档装修标准 and 标准高档 name one grade, not two. */
const OF_GRADE =
  /(?<=(?:经济[型档]?|高档|豪华)(?:的|装修)?\s*)标准|标准[是为:]?\s*(?=经济[型档]|高档|豪华)/g;

/** 月薪 8000。社保 800 are two clauses; but a name may end the sentence before its amount, and 12。5 is a slip. */
const BETWEEN_AMOUNTS = /(?<=[\d百千万亿][^。]*)(?:。(?!\d)|(?<!\d)。)(?=[^。]*[\d百千万亿])/g;

/** 采购 50 万（不含税） says nothing of what was sold. */
const BOUGHT_WITHOUT_TAX =
  /不含税采购(?:金?额)?|采购(?:金?额)?(?:([^,;()\d]*(?:\d(?:,?[\d.])*)?[^,;()\d]*\()不含税价?|不含税(?=\d))/g;

/** The months since then; they are asked for where an untold day decides whether another half of a year is full. */
function sinceJoined(text: string, ...[before, year, month, day, behind]: string[]): string {
  if (!before && !behind) return text;
  const now = new Date();
  const months = (now.getFullYear() - Number(year)) * 12 + now.getMonth() + 1 - Number(month);
  const full = months - (now.getDate() < Number(day) ? 1 : 0);
  return full > 0 && (day || full % 6 > 0) ? `入职${full}个月` : '入职';
}

export const plain = (question: string): string =>
  withoutJoiningYear(simplified(question.normalize('NFKC').toLowerCase()))
    .replace(OF_GRADE, '')
    .replace(/(?<=亿)\s+(?=\d+\s*万)/g, '')
    .replace(BETWEEN_AMOUNTS, ',')
    .replace(PARTING_BLANK, ',')
    // 收入 50 万、进项 4 万; but 3 万、5 万两笔.
    .replace(/(?<=\d[^,;、]*)、(?!\d)/g, ',')
    .replace(/\s+/g, '')
    .replace(JOINED, sinceJoined)
    .replace(BOUGHT_WITHOUT_TAX, '不含税采购额$1')
    // 在这家公司 3 年 is 在公司 3 年.
    .replace(/(?<=[在来进])(?:这家?|这个|本|我们|同?一家|现在的?)(?=公司|单位|厂里)/g, '');

const RHYTHMS: Readonly<Record<string, number>> = {
  每月: 1 / 12,
  每个月: 1 / 12,
  一个月: 1 / 12,
  '1个月': 1 / 12,
  '/月': 1 / 12,
  每年: 1,
  一年: 1,
  '1年': 1,
  全年: 1,
};

const YEARS: Readonly<Record<string, number>> = { 前年: -2, 去年: -1, 今年: 0, 本年: 0, 明年: 1 };

/** 还没买, 没给我缴纳 and 拒不支付 are all read as 没交; but 用不用交 is a question. */
const UNPAID =
  /[都还]?(?:没有?|未|不肯|拒不|要不|(?<!用)不用?)(?:给我?)?(?:交|缴纳?|买|[还给]钱?|[偿归]还|付款?|支付|结|退|回来?)/g;

type Dictionary = ReadonlyMap<string, Word>;
const LONGEST_WORD = 12;
const dictionaries = new WeakMap<Vocabulary, Dictionary>();

export function dictionaryOf(vocabulary: Vocabulary): Dictionary {
  const known = dictionaries.get(vocabulary);
  if (known) return known;
  const words = new Map<string, Word>();
  const add = (list: string | undefined, word: Word) => {
    for (const one of list?.split('|') ?? []) if (one && !words.has(one)) words.set(one, word);
  };
  const inputs = Object.entries(vocabulary.inputs);
  const loose = WAGE.split('|');
  for (const [input, { words: names, verbs, monthly, adds, sums = {}, options = {} }] of inputs) {
    for (const name of names?.split('|') ?? []) {
      const sum = Object.entries(sums).find(([whole]) => whole.split('|').includes(name));
      const holds = sum?.join('|').split('|');
      const label: Word = { is: 'label', input, name, ...(holds && { holds }) };
      add(name, { ...label, loose: loose.includes(name) });
      // 五险一金合计 3000
      if (holds) add(['一共', '合计', '共', '总共'].map((all) => name + all).join('|'), label);
      if (!adds) continue;
      // 社保和公积金: between people 和 would change the sum.
      add(`和${name}`, label);
      // 没交公积金 says nothing of 社保.
      const none = `没${name}|没有${name}|无${name}|没交${name}|${name}没交`;
      if (monthly) add(none, holds ? { is: 'none', input } : { is: 'harmless' });
    }
    add(verbs, { is: 'label', input, verb: true });
    for (const [value, said] of Object.entries(options)) add(said, { is: 'choice', input, value });
  }
  if (inputs.some(([, { monthly }]) => monthly))
    for (const [word, years] of Object.entries(RHYTHMS)) add(word, { is: 'rhythm', years });
  if (inputs.some(([, { monthly, adds }]) => monthly && adds))
    add('扣|扣了|扣掉|扣除|要扣', { is: 'deducts' });
  if (vocabulary.inputs['year'])
    for (const [word, years] of Object.entries(YEARS)) add(word, { is: 'calendar', years });
  add(vocabulary.results, { is: 'result' });
  add(vocabulary.words, { is: 'matter' });
  add(HARMLESS, { is: 'harmless' });
  dictionaries.set(vocabulary, words);
  return words;
}

export const PEOPLE =
  '[小老][王李张刘陈杨赵黄周吴徐孙马朱胡郭何高林罗郑梁谢宋唐许韩]|张三|李四|王五';
/** 深圳, 小王 */
const NAME = new RegExp(`${MAINLAND_PLACES}|内地|大陆|国内|${PEOPLE}`, 'y');

/** Every word and figure that begins here. */
export function piecesAt(text: string, at: number, words: Dictionary): Piece<Token>[] {
  const pieces: Piece<Token>[] = [];
  NAME.lastIndex = at;
  const name = NAME.exec(text)?.[0];
  if (name) pieces.push({ token: { is: 'harmless' }, end: at + name.length });
  for (let end = Math.min(at + LONGEST_WORD, text.length); end > at; end -= 1) {
    const word = words.get(text.slice(at, end));
    if (word) pieces.push({ token: { ...word }, end });
  }
  for (const { figure, end } of figuresAt(text, at)) {
    const isBefore = figure.unit === 'year' && figure.value < FIRST_YEAR;
    const token: Token = isBefore ? { is: 'unknown', text: text.slice(at, end) } : figure;
    pieces.push({ token, end });
  }
  const sign = text[at]!;
  if (/[,;.!?\n]/.test(sign)) pieces.push({ token: { is: 'end' }, end: at + 1 });
  else if (/(?![-%/])\p{P}/u.test(sign)) pieces.push({ token: { is: 'harmless' }, end: at + 1 });
  return pieces;
}

export function tokensOf(question: string, words: Dictionary): Token[] {
  const text = question.replace(UNPAID, '没交');
  return split(text, (at) => piecesAt(text, at, words)).map(
    ({ token, signs }) => token ?? { is: 'unknown', text: signs },
  );
}
