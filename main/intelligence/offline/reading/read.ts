import type { InputWords } from '#bridge/calculators/define.ts';
import { around, beside, inputWithoutName, MOST_DEDUCTED, wageOf, wordsOf } from './amounts.ts';
import { isFor, type Figure } from './figures.ts';
import {
  dictionaryOf,
  plain,
  tokensOf,
  type Inputs,
  type Token,
  type Vocabulary,
} from './vocabulary.ts';

/** What was understood of a question. */
export interface Reading {
  told: Record<string, number | string>;
  /** Words that may change the matter. */
  unknown: string[];
  /** Amounts of which nobody said what they are, or said it twice. */
  open: Figure[];
  /** Inputs that were named, but not told. */
  empty: string[];
}

/** Neither a year nor a quarter. */
export const OF_MONTH = /[本当这上]个?月/;

/** Without what says nothing. 干了一年 is a time, while 一年 20 万 says how often. */
function tellingTokens(question: string, vocabulary: Vocabulary): Token[] {
  const text = plain(question);
  // 今年这个月
  const isOfMonth = OF_MONTH.test(text);
  const telling = tokensOf(text, dictionaryOf(vocabulary)).filter(
    (token) => token.is !== 'harmless' && !(isOfMonth && token.is === 'calendar' && !token.years),
  );
  const time = Object.entries(vocabulary.inputs).find(([, { unit }]) => unit === 'years')?.[0];
  return telling.map((token, at): Token => {
    if (token.is === 'calendar')
      return { is: 'figure', unit: 'year', value: new Date().getFullYear() + token.years };
    if (token.is !== 'rhythm' || !time) return token;
    const [before, next] = [telling[at - 1], telling[at + 1]];
    const isTime =
      [before, next].some((one) => one?.is === 'label' && one.input === time) ||
      // 被辞退一年了
      (before?.is === 'matter' && next?.is !== 'figure');
    return isTime ? { is: 'figure', unit: 'years', value: token.years } : token;
  });
}

const isAmount = (token: Token): boolean => token.is === 'figure' && token.unit === 'yuan';

/** 收入 15 万，不含税; but 含税价 113 万，不含税？ asks for it. */
function isBehindAmount(tokens: readonly Token[], at: number): boolean {
  const before = tokens.slice(0, at);
  const isSaid = before.some((token) => token.is === 'label' && /[含价]税/.test(token.name ?? ''));
  return !isSaid && before.filter(isAmount).length === 1;
}

export const isPastYear = (year: unknown): boolean => Number(year) < new Date().getFullYear();

/** 去年工资 4 万 may tell the year's. In 工资 2 万，去年个税多少 the year belongs to the tax. */
const isOfPastYear = (tokens: readonly Token[]): boolean =>
  tokens.some(
    (token, at) =>
      token.is === 'figure' &&
      token.unit === 'year' &&
      isPastYear(token.value) &&
      beside(tokens, at, 1).every(({ is }) => is !== 'result'),
  );

/** What isn't money has one input by its unit. */
function inputByUnit(figure: Figure, tokens: readonly Token[], inputs: Inputs): string | undefined {
  const words = around(tokens, tokens.indexOf(figure));
  const input = Object.keys(inputs).find((one) => isFor(inputs[one]!, figure));
  const { options } = inputs[input ?? ''] ?? {};
  const isKnown = !options || Object.hasOwn(options, `${figure.value}`);
  const isLabelled = words.some((token) => token.is === 'label' && token.input === input);
  // 被辞退 3 年了 says nothing of the years worked.
  const isOther = figure.unit === 'years' && words.some(({ is }) => is === 'matter');
  return isKnown && (isLabelled || !isOther) ? input : undefined;
}

/** What can be chosen is told by a text. */
const toldBy = ({ options }: InputWords, value: number): number | string =>
  options ? `${value}` : value;

/** What the figures tell by the words beside them. */
function readFigures(tokens: readonly Token[], vocabulary: Vocabulary, question: string) {
  const { inputs, known = {} } = vocabulary;
  const told: Reading['told'] = {};
  const open: Figure[] = [];
  /** The last one whose name may stand elsewhere. */
  let unnamed: Figure | undefined;
  /** 社保 1500 beside a year's wage may be a month's or a year's. */
  const unsure: Figure[] = [];
  const used = new Set<Token>();
  const names = tokens.flatMap((token) => (token.is === 'label' ? token.input : []));

  const fill = (figure: Figure, input: string | undefined, value = figure.value) => {
    const before = told[input ?? ''];
    if (!input || (before !== undefined && !inputs[input]!.adds)) open.push(figure);
    else
      told[input] = before === undefined ? toldBy(inputs[input]!, value) : Number(before) + value;
  };

  const fillWithMoney = (figure: Figure) => {
    const words = wordsOf(figure, tokens, inputs, used);
    const { label, rhythm, result } = words;
    for (const word of [label, rhythm]) if (word) used.add(word);
    const soFar = { ...vocabulary, known: { ...known, ...told } };
    const input = label?.input ?? inputWithoutName(figure, words, soFar, question);
    const isNamed = input ? names.includes(input) : names.length > 0;
    const { monthly, adds } = inputs[input ?? ''] ?? {};
    // 诉讼费 50 万 alone asks for the fee on it; else an amount behind a result is the result.
    if (result && (isNamed || result !== tokens[0])) open.push(figure);
    else if (monthly && adds) {
      // In 五险一金 4000 一年个税多少 the year is the tax's, unless no month's wage could bear as much: 五险一金 takes 23%.
      const { salary, yearly } = soFar.known;
      const most = Number(salary ?? Number(yearly) / 12) / (input === 'insurance' ? 4 : 2);
      const isOfTax =
        figure.value <= Math.min(most, MOST_DEDUCTED) &&
        rhythm?.years === 1 &&
        tokens[tokens.indexOf(rhythm) + 1]?.is === 'result';
      const every = isOfTax ? undefined : rhythm;
      // 住房贷款利息 12000 is the year's allowance.
      const isAllowance = input === 'deduction' && figure.value === MOST_DEDUCTED;
      const isYears = every ? every.years === 1 : isAllowance || figure.value > MOST_DEDUCTED;
      if (!every && !isYears) unsure.push(figure);
      fill(figure, input, isYears ? figure.value / 12 : figure.value);
    } else if (monthly && (!label || label.loose)) {
      const isPast = isPastYear(known['year']) || isOfPastYear(tokens);
      const paid = wageOf(figure.value, isPast, rhythm?.years);
      fill(figure, paid === 'year' ? 'yearly' : paid && input);
    } else {
      if (!input) unnamed = figure;
      fill(figure, input);
    }
  };

  for (const token of tokens) {
    if (token.is !== 'figure') continue;
    if (token.unit === 'yuan') fillWithMoney(token);
    else fill(token, inputByUnit(token, tokens, inputs));
  }
  if (told['yearly'] !== undefined) open.push(...unsure);
  const labels = [...used].filter((token) => token.is === 'label');
  // 专项附加扣除 3000，子女教育 2000: the one may be a part of the other.
  for (const { input, holds = [] } of labels)
    if (labels.filter(({ name = '' }) => holds.includes(name)).length > 1) delete told[input];
  return { told, open, unnamed };
}

/** Adds what words tell without a figure, and finds the inputs that are named only. */
function readWords(tokens: readonly Token[], inputs: Inputs, told: Reading['told']): string[] {
  const empty: string[] = [];
  const choices: Extract<Token, { is: 'choice' }>[] = [];
  const hasAmount = tokens.some(isAmount);
  for (const [at, token] of tokens.entries()) {
    const isNamed = token.is === 'label' && !token.verb && (!token.loose || !hasAmount);
    if (isNamed && told[token.input] === undefined) empty.push(token.input);
    if (token.is === 'none') told[token.input] ??= 0;
    if (token.is !== 'choice') continue;
    const isSaid =
      !hasAmount || !inputs[token.input]!.ofAmount || around(tokens, at).some(isAmount);
    // 含税价 113 万，不含税增值税多少
    if (!isSaid && beside(tokens, at, 1).some(({ is }) => is === 'result')) continue;
    const isFirst = choices.every(({ input }) => input !== token.input);
    if (isSaid || (isFirst && isBehindAmount(tokens, at))) choices.push(token);
    else empty.push(token.input);
  }
  for (const { input } of choices) {
    const said = choices.filter((one) => one.input === input).map(({ value }) => value);
    const { options = {}, ranked } = inputs[input]!;
    const [first, ...others] = Object.keys(options).filter((value) => said.includes(value));
    if (first && (ranked || others.length === 0)) told[input] ??= first;
  }
  return empty;
}

/** Fills the inputs from a question; whatever is left over is told. */
export function read(question: string, vocabulary: Vocabulary): Reading {
  const { inputs, settled } = vocabulary;
  const tokens = tellingTokens(question, vocabulary);
  const unknown = tokens.flatMap((token) => (token.is === 'unknown' ? token.text : []));
  const { told, open, unnamed } = readFigures(tokens, vocabulary, question);
  const empty = readWords(tokens, inputs, told);
  const [name, ...names] = empty;
  // 年终奖怎么交税，5 万
  const isToldLater = name && names.length === 0 && unnamed && open.length === 1;
  if (isToldLater) told[name] ||= toldBy(inputs[name]!, unnamed.value);
  const left = isToldLater ? { open: [], empty: [] } : { open, empty };
  return { told: settled?.(told) ?? told, unknown, ...left };
}
