import type { InputWords } from '#bridge/calculators/define.ts';
import { BASIC_DEDUCTION } from '../../../calc/rates/income-tax.ts';
import type { Figure } from './figures.ts';
import { dictionaryOf, plain, tokensOf, type Token, type Vocabulary } from './vocabulary.ts';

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

type Label = Extract<Token, { is: 'label' }>;

/** Without what says nothing. 干了一年 is a time, while 一年 20 万 says how often. */
function tellingTokens(question: string, vocabulary: Vocabulary): Token[] {
  const text = plain(question);
  // 今年这个月
  const isOfMonth = /[本当这上]个?月/.test(text);
  const telling = tokensOf(text, dictionaryOf(vocabulary)).filter(
    (token) => token.is !== 'harmless' && !(isOfMonth && token.is === 'calendar' && !token.years),
  );
  const time = Object.keys(vocabulary.inputs).find(
    (input) => vocabulary.inputs[input]!.unit === 'years',
  );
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

/** What stands in the same clause from here to the next figure. */
function beside(tokens: readonly Token[], at: number, step: 1 | -1): Token[] {
  const found: Token[] = [];
  for (let place = at + step; tokens[place]; place += step) {
    const token = tokens[place]!;
    if (token.is === 'end' || token.is === 'figure') break;
    found.push(token);
  }
  return found;
}

const isAmount = (token?: Token): boolean => token?.is === 'figure' && token.unit === 'yuan';

const isBesideAmount = (tokens: readonly Token[], at: number): boolean =>
  ([-1, 1] as const).some((step) =>
    isAmount(tokens[at + step * (beside(tokens, at, step).length + 1)]),
  );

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

/** What is more and isn't called 月薪 may be a year's wage, or several people's. */
const SURELY_MONTHLY = 50_000;
/** Beside 一年; in between it may be either. */
const SURELY_YEARLY = 30_000;
const NEVER_YEARLY = 15_000;
/** No month's deductions come to more. */
const MOST_DEDUCTED = 12_000;

/** Whether 工资 8000 tells a month's wage or a year's; nothing when it may be either. 一年 may belong to the question. */
export function wageOf(
  value: number,
  { years, isPast = false }: { years?: number | undefined; isPast?: boolean },
): 'month' | 'year' | undefined {
  if (years === 1 && value >= SURELY_YEARLY) return 'year';
  const mayBeYearly = years === 1 || (isPast && years === undefined);
  return value <= (mayBeYearly ? NEVER_YEARLY : SURELY_MONTHLY) ? 'month' : undefined;
}

const unknownIn = (tokens: readonly Token[]): string[] =>
  tokens.flatMap((token) => (token.is === 'unknown' ? token.text : []));

/** Fills the inputs from the figures and the words beside them; whatever is left over is told. */
export function read(question: string, vocabulary: Vocabulary): Reading {
  const { inputs, alone, known = {} } = vocabulary;
  const tokens = tellingTokens(question, vocabulary);
  const told: Reading['told'] = {};
  const open: Figure[] = [];
  const used = new Set<Token>();
  const unnamed: Figure[] = [];
  /** 社保 1500 beside a year's wage may be a month's or a year's. */
  const unsure: Figure[] = [];

  const fill = (input: string, figure: Figure, value = figure.value) => {
    const before = told[input];
    if (before === undefined) told[input] = inputs[input]?.options ? `${value}` : value;
    else if (inputs[input]?.adds) told[input] = Number(before) + value;
    else open.push(figure);
  };

  /** What isn't money has one input by its unit. */
  const fillByUnit = (figure: Figure, input: string | undefined, around: readonly Token[]) => {
    const { options } = inputs[input ?? ''] ?? {};
    const isLabelled = around.some((token) => token.is === 'label' && token.input === input);
    // 被辞退 3 年了 says nothing of the years worked.
    const isOther =
      figure.unit === 'years' && !isLabelled && around.some(({ is }) => is === 'matter');
    const isKnown = !options || Object.hasOwn(options, `${figure.value}`);
    if (input && isKnown && !isOther) fill(input, figure);
    else open.push(figure);
  };

  const fillWithMoney = (figure: Figure, all: readonly string[], at: number) => {
    const before = beside(tokens, at, -1);
    const around = [...before, ...beside(tokens, at, 1)].filter((token) => !used.has(token));
    // 工资扣 3000 tells no wage.
    const isDeducted = tokens[at - 1]?.is === 'deducts';
    const fitting = all.filter((input) => !isDeducted || inputs[input]!.adds);
    const wage = all.find((input) => inputs[input]!.monthly);
    const isPaid = [known, told].some((one) => (one['yearly'] ?? one[wage ?? '']) !== undefined);
    // 年薪税前 38 万 tells a year's wage.
    const labelIn = (place: readonly Token[]) =>
      place
        .filter(
          (token): token is Label =>
            token.is === 'label' && fitting.includes(token.input) && !used.has(token),
        )
        .toSorted((a, b) => Number(Boolean(a.loose)) - Number(Boolean(b.loose)))[0];
    const label = labelIn(before) ?? labelIn(around);
    // 扣 300 个税, while 社保扣 2600 个税多少 asks for it.
    const next = isDeducted && !label ? around.find(({ is }) => is === 'result') : before[0];
    // 年薪 30 万社保每月 3000
    const isYearly = label && !inputs[label.input]!.monthly;
    const rhythm = isYearly ? undefined : around.find((token) => token.is === 'rhythm');
    for (const token of [label, rhythm]) if (token) used.add(token);
    // 扣除 5000 may be what everybody deducts, 扣了 1800 and 每月扣 1800 正常吗 the tax.
    const isInsurance =
      isPaid &&
      rhythm &&
      figure.value !== BASIC_DEDUCTION * rhythm.years &&
      !/[吗嗎]/.test(question);
    const deducted = isInsurance ? fitting[0] : undefined;
    const isWage = rhythm && !(isPaid && figure.value <= MOST_DEDUCTED);
    const input = label?.input ?? (isDeducted ? deducted : isWage ? wage : alone);
    const isNamed = tokens.some(
      (token) => token.is === 'label' && token.input === (input ?? token.input),
    );
    // 诉讼费 50 万 alone asks for the fee on it; else an amount behind a result is the result.
    const isResult = next?.is === 'result' && (isNamed || next !== tokens[0]);
    if (!input || isResult) {
      open.push(figure);
      if (!isResult) unnamed.push(figure);
      return;
    }
    if (input !== wage || (label && !label.loose)) {
      const isMonthly = inputs[input]!.monthly && input !== wage;
      const isYears = rhythm ? rhythm.years === 1 : figure.value > MOST_DEDUCTED;
      if (isMonthly && !rhythm && !isYears) unsure.push(figure);
      fill(input, figure, isMonthly && isYears ? figure.value / 12 : figure.value);
      return;
    }
    const isPast = isPastYear(known['year']) || isOfPastYear(tokens);
    const paid = wageOf(figure.value, { years: rhythm?.years, isPast });
    if (paid) fill(paid === 'year' ? 'yearly' : input, figure);
    else open.push(figure);
  };

  for (const [at, token] of tokens.entries()) {
    if (token.is !== 'figure') continue;
    const fitting = Object.keys(inputs).filter((input) => isFor(inputs[input]!, token));
    if (token.unit === 'yuan') fillWithMoney(token, fitting, at);
    else fillByUnit(token, fitting[0], [...beside(tokens, at, -1), ...beside(tokens, at, 1)]);
  }
  if (told['yearly'] !== undefined) open.push(...unsure);
  const labels = [...used].filter((token) => token.is === 'label');
  // 专项附加扣除 3000，子女教育 2000: the one may be a part of the other.
  for (const { input, holds = [] } of labels)
    if (labels.filter(({ name = '' }) => holds.includes(name)).length > 1) delete told[input];

  const empty: string[] = [];
  const choices = new Map<string, Set<string>>();
  const hasAmount = tokens.some(isAmount);
  for (const [at, token] of tokens.entries()) {
    const isNamed = token.is === 'label' && !token.verb && (!token.loose || !hasAmount);
    if (isNamed && told[token.input] === undefined) empty.push(token.input);
    if (token.is === 'none') told[token.input] ??= 0;
    if (token.is !== 'choice') continue;
    const { ofAmount } = inputs[token.input]!;
    const isSaid = !ofAmount || !hasAmount || isBesideAmount(tokens, at);
    // 含税价 113 万，不含税增值税多少
    if (!isSaid && beside(tokens, at, 1).some(({ is }) => is === 'result')) continue;
    if (isSaid || (!choices.has(token.input) && isBehindAmount(tokens, at)))
      choices.set(token.input, (choices.get(token.input) ?? new Set()).add(token.value));
    else empty.push(token.input);
  }
  for (const [input, said] of choices) {
    const first = Object.keys(inputs[input]!.options ?? {}).find((value) => said.has(value));
    if (first && (said.size === 1 || inputs[input]!.ranked)) told[input] ??= first;
  }
  const [name, ...names] = empty;
  // 年终奖怎么交税，5 万
  const isToldLater = name && names.length === 0 && unnamed.length === 1 && open.length === 1;
  if (isToldLater) fill(name, unnamed[0]!);
  return {
    told: vocabulary.settled?.(told) ?? told,
    unknown: unknownIn(tokens),
    open: isToldLater ? [] : open,
    empty: isToldLater ? [] : empty,
  };
}

/** A choice without a unit is told in words only. */
export const isFor = ({ unit, options }: InputWords, figure: Figure): boolean =>
  (unit ?? (options ? undefined : 'yuan')) === (figure.unit ?? 'none');
