import { ASKS_FIGURE, EVERYDAY_WORDS } from './everyday-words.ts';
import { NUMERAL, valueOf } from '#bridge/numerals.ts';
import type { Reads, Saying } from './question.ts';

/** A label that leaves something open is clear up to here. */
const LOOSELY_UP_TO = 100_000;
const WORKING_LIFE = 60;

/** What a piece of a question does in it. */
export type Part =
  // An open number doesn't say what it counts.
  | { is: 'ask' | 'other' | 'open' }
  | { is: 'told'; input: string; value: string | number; adds?: boolean };
export type Rule = [pattern: RegExp, read: (found: RegExpExecArray) => Part | undefined];

/** Where the 50 万 of "算一下 50 万的诉讼费" may stand. In "交了 8800 元诉讼费" it's the fee. */
const BEGINS = '(?<=^|[\\s\\p{P}算下问道诉打告个起件])';
const LINK = '是|为|有|系|:|=|大概|大约|约|差不多';
const IN_ALL = '共|总共|一共';
const UNITS = {
  yuan: `(?:¥|人民币|rmb)?(?<amount>${NUMERAL})(?!个?[年月]|平|m|%)(?:元|块钱?|圆)?(?:人民币|rmb)?`,
  years: `(?<amount>${NUMERAL}|半)(?<unit>年|个月)(?:零|又)?(?:(?<half>半)|(?<months>${NUMERAL})个月)?整?`,
  area: `(?<amount>${NUMERAL})\\s?(?:个?平方米|个?平米|个?平方|平|m2|方)`,
};

function measure(counts: Saying['counts'], groups: Record<string, string | undefined> = {}) {
  const { amount = '', unit, half, months } = groups;
  const value = amount === '半' ? 0.5 : valueOf(amount);
  if (value === undefined || counts !== 'years') return value;
  const years =
    (unit === '年' ? value : value / 12) + (half ? 0.5 : 0) + (valueOf(months ?? '') ?? 0) / 12;
  // 2020年 is no time of service.
  return years > 0 && years <= WORKING_LIFE ? years : undefined;
}

function figureRules(input: string, saying: Saying): Rule[] {
  const { label, loosely, of, counts, adds, ofOne } = saying;
  const link = `(?:${ofOne ? LINK : `${LINK}|${IN_ALL}`})*`;
  const figure = UNITS[counts ?? 'yuan'];
  const rule = (source: string, upTo = Infinity): Rule => [
    new RegExp(source, 'uy'),
    ({ groups }) => {
      const value = measure(counts, groups);
      if (value === undefined) return undefined;
      return value > upTo ? { is: 'open' } : { is: 'told', input, value, adds };
    },
  ];
  const labelled = (words: string, upTo?: number): Rule[] => [
    rule(`(?:${words})${link}${figure}`, upTo),
    rule(`${figure}的?(?:${words})`, upTo),
  ];
  return [
    ...(label ? labelled(label) : []),
    ...(loosely ? labelled(loosely, LOOSELY_UP_TO) : []),
    ...(of ? [rule(`${BEGINS}${figure}的?(?=${of})`)] : []),
    // 平方米 says by itself what is counted.
    ...(counts === 'area' ? [rule(figure)] : []),
  ];
}

/** The words of a list that is written like a regular expression; a "|" within brackets belongs to its word. */
function wordsOf(source: string): string[] {
  let depth = 0;
  const words = [''];
  for (const character of source) {
    if (character === '(') depth += 1;
    if (character === ')') depth -= 1;
    if (character === '|' && depth === 0) words.push('');
    else words.push(words.pop()! + character);
  }
  return words.filter(Boolean);
}

const words = (source: string, part: Part): Rule[] =>
  wordsOf(source).map((word) => [new RegExp(word, 'uy'), () => part]);

let everyday: Rule[] | undefined;

/** Everything that a question for one calculator may consist of, its own words first. */
export function rulesOf({ subject, says, beside = '' }: Reads): Rule[] {
  everyday ??= [
    ...words(ASKS_FIGURE, { is: 'ask' }),
    ...words(`${EVERYDAY_WORDS}|[\\s\\p{P}]`, { is: 'other' }),
    ...[UNITS.yuan, UNITS.years].flatMap((number) => words(number, { is: 'open' })),
  ];
  return [
    ...Object.entries<Saying | undefined>(says).flatMap(([input, saying]) => [
      ...(saying ? figureRules(input, saying) : []),
      ...Object.entries(saying?.choices ?? {}).flatMap(([value, source]) =>
        words(source, { is: 'told', input, value }),
      ),
    ]),
    ...words(`${subject}|${beside}`, { is: 'other' }),
    ...everyday,
  ];
}
