/*
 * Turns a question into a calculated answer, or into a record of what keeps it from one.
 * `understand` tries the ways whose pattern fits and picks one reading; `calculated` then runs the
 * calculator on its values, once or for several cases, and writes the text. `calculated` doesn't
 * look at doubts or gaps itself, so callers have to ask `isComplete` first. An incomplete reading
 * still serves to ask the user back.
 */
import { inputArgs } from '#bridge/calculators/args.ts';
import type { InputWords } from '#bridge/calculators/define.ts';
import { calculatorOf } from '#bridge/calculators/index.ts';
import { formatCalcValue, resultRows } from '#bridge/calculators/rows.ts';
import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { runCalc } from '../../../calc/engine.ts';
import { isText } from '../../../support/values/checked.ts';
import { read, type Reading } from '../reading/read.ts';
import { plain } from '../reading/vocabulary.ts';
import { formatCalcResult, withRemark } from './result-text.ts';
import { WAYS } from './ways/index.ts';
import type { Case, Told, Way } from './ways/way.ts';

/** What a question was understood to ask, and what it lacks. */
export interface Understood extends Reading {
  way: Way;
  /**
   * What the way still needs, in words for the user. When there are any, they are asked for in
   * place of the `empty` inputs.
   */
  missing: string[];
}

export const isComplete = ({ unknown, open, empty, missing }: Understood): boolean =>
  unknown.length + open.length + empty.length + missing.length === 0;

/**
 * `settled` goes first, so that `missing` judges the values as they will be calculated. Without
 * it, or when it returns nothing, the values stay as read.
 */
export function understoodBy(way: Way, reading: Reading): Understood {
  const told = way.settled?.(reading.told) ?? reading.told;
  return { ...reading, told, way, missing: way.missing(told).filter(isText) };
}

/** How much of it stays dark. */
const darkness = ({ unknown, open }: Understood): number => unknown.join('').length + open.length;

/** Longer texts are pasted, and hold figures of other matters. */
const LONGEST = 200;

/** The calculation that a question asks for; nothing when it asks for none. */
export function understand(question: string): Understood | undefined {
  if (question.length > LONGEST) return undefined;
  const text = plain(question);
  const found = WAYS.filter(({ asks }) => asks.test(text)).map((way) => {
    const reading = read(question, way);
    // Words that rule the way out count as unknown even if the reading made sense of them. This
    // alone keeps the question from being complete.
    const other = way.not?.exec(text) ?? [];
    return understoodBy(way, { ...reading, unknown: [...reading.unknown, ...other] });
  });
  // The first complete reading wins, in the order of `WAYS`. Otherwise the one with the least
  // unread text and fewest open figures is kept; sorting is stable, so a tie goes to the earlier
  // way.
  return found.find(isComplete) ?? found.toSorted((a, b) => darkness(a) - darkness(b))[0];
}

function timeText(years: number): string {
  // Rounding to whole months first undoes the fractions: 3.3333 years are 40 months, thus 3 年 4
  // 个月. Zero gives an empty text.
  const months = Math.round(years * 12);
  const parts = [
    months >= 12 && `${Math.floor(months / 12)} 年`,
    months % 12 > 0 && `${months % 12} 个月`,
  ];
  return parts.filter(isText).join(' ');
}

export function valueText(
  { unit = 'yuan', options }: Pick<InputWords, 'unit' | 'options'>,
  value: string | number,
): string {
  if (options?.[value]) return options[value].split('|')[0]!.toUpperCase();
  switch (unit) {
    case 'years':
      return timeText(Number(value));
    case 'share':
      // Cuts off the noise of floating point: 0.07 × 100 is 7.000000000000001 and has to read 7%.
      return `${Number((Number(value) * 100).toPrecision(6))}%`;
    case 'area':
      return `${value} ㎡`;
    case 'year':
      return `${value} 年`;
    case 'yuan':
    default:
      return formatCalcValue(value, true);
  }
}

/** 月工资 ¥8,000.00，工作年限 3 年 */
export const basisOf = ({ way, told }: Pick<Understood, 'way' | 'told'>): string =>
  Object.entries(way.inputs)
    .flatMap(([input, words]) =>
      told[input] === undefined ? [] : `${words.label} ${valueText(words, told[input])}`,
    )
    .join('，');

type Result = Readonly<Record<string, unknown>>;

const run = ({ name }: Way, told: Told): string | undefined => {
  // A case can take an input away by setting it to undefined; such keys must not reach the
  // calculator. Zero stays.
  const entered = Object.fromEntries(
    Object.entries(told).flatMap(([key, value]) => (value === undefined ? [] : [[key, value]])),
  );
  const answer = runCalc(name, inputArgs(name, entered));
  return answer.success ? answer.result : undefined;
};

interface CaseResult {
  name: string;
  column: string | undefined;
  result: Result;
}

/** One row for each case, with the figure that was asked for. */
function tableOf({ name }: Way, cases: readonly CaseResult[]): string {
  const { answers = [], title = '' } = calculatorOf(name) ?? {};
  const amountOf = ({ result }: CaseResult): string =>
    formatCalcValue(answers.map((field) => result[field]).find(Boolean), true);
  // A case without a column falls back to an empty list, which `flatMap` drops, so plain cases
  // leave no columns.
  const columns = [...new Set(cases.flatMap(({ column = [] }) => column))];
  // With columns a row holds several results, and one formula couldn't stand for them all.
  const hasFormula = columns.length === 0 && cases.some(({ result }) => result['formula']);
  const rows = [...new Set(cases.map((one) => one.name))].map((row) => {
    const same = cases.filter((one) => one.name === row);
    const how = resultRows({ formula: same[0]!.result['formula'] ?? null }, name);
    // Amounts are placed by their order, not looked up by column: each row's cases must come in
    // the same order as the headings.
    return [
      row,
      ...(hasFormula ? [how[0]?.value ?? '—'] : []),
      ...same.map((one) => `**${amountOf(one)}**`),
    ];
  });
  const amounts = columns.length > 0 ? columns : ['金额'];
  const head = ['情形', ...(hasFormula ? ['计算'] : []), ...amounts];
  const line = (cells: readonly string[]): string => `| ${cells.join(' | ')} |`;
  const [basis] = resultRows({ legal_basis: cases.at(-1)?.result['legal_basis'] ?? null }, name);
  // The second table line aligns the columns: names and formulas left as they are, amounts to the
  // right.
  return [
    `**${title}**`,
    '',
    line(head),
    line(head.map((_, at) => (at < head.length - amounts.length ? '---' : '---:'))),
    ...rows.map(line),
    ...(basis && columns.length === 0 ? ['', `- **${basis.label}**：${basis.value}`] : []),
  ].join('\n');
}

/** The result of a question that is complete. It begins with what it was reckoned from. */
export function calculated(understood: Understood): OfflineAnswer | undefined {
  const { way, told } = understood;
  // A way without cases gets a single run with the values unchanged.
  const [only = ['', {}] satisfies Case, ...others] = way.cases?.(told) ?? [];
  const results = [only, ...others].map(([name, change, column]) => {
    const output = run(way, { ...told, ...change });
    return { name, column, output, result: JSON.parse(output ?? '{}') as Result };
  });
  const [first] = results;
  // All or nothing: one failed case drops the whole answer, so the `{}` that stands in for its
  // result is never shown.
  if (!first?.output || results.some(({ output }) => !output)) return undefined;
  const text =
    others.length === 0 ? formatCalcResult(way.name, first.output) : tableOf(way, results);
  const notes = others.length === 0 ? [] : results.map(({ result }) => result['uncapped']);
  // Cases often share a note, and the set keeps it once. The way's own remarks see just the first
  // case's result.
  const remarks = [...new Set([...notes, ...(way.remarks?.(told, first.result) ?? [])])].filter(
    isText,
  );
  const [title, ...rest] = text.split('\n');
  return {
    text: remarks.reduce(
      withRemark,
      [title, '', `按以下条件计算：${basisOf(understood)}。`, ...rest].join('\n'),
    ),
    source: 'calc',
    confidence: 0.98,
    references: [way.name],
    suggestOnline: false,
    ...(others.length === 0 && { calcResult: { scriptName: way.name, output: first.output } }),
  };
}
