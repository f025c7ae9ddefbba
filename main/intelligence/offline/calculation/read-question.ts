import { inputArgs } from '#bridge/calculators/args.ts';
import type { CalcArgs } from '#bridge/calc.ts';
import { simplified } from '../../../support/values/simplified.ts';
import { ASKS_FIGURE, EVERYDAY_WORDS } from './everyday-words.ts';
import { NUMERAL, valueOf } from './numerals.ts';
import type { Reads, Saying, Told } from './question.ts';
import { ALL_QUESTIONS } from './questions/index.ts';

/**
 * A question is calculated only when every word of it is understood: a figure that looks exact and is wrong does more
 * harm than none. So nothing has to be forbidden; 退休, 美元 and 离婚 are simply no words that a calculator knows.
 */

/** Nobody puts more into one question for a figure. */
const LONGEST = 200;
/** A label that leaves something open is clear up to here. */
const LOOSELY_UP_TO = 100_000;
const WORKING_LIFE = 60;

type Part =
  | { is: 'subject' | 'ask' | 'other' }
  | { is: 'told'; input: string; value: string | number; names?: boolean; adds?: boolean };
type Rule = [pattern: RegExp, read: (found: RegExpExecArray) => Part | undefined];

const LINK = '(?:是|为|有|系|:|=|共|总共|一共|大概|大约|约|差不多)*';
const UNITS = {
  yuan: `(?:¥|人民币|rmb)?(?<amount>${NUMERAL})(?!个?[年月]|平|m|%)(?:元|块钱?|圆)?(?:人民币|rmb)?`,
  years: `(?<amount>${NUMERAL}|半)(?<unit>年|个月)(?:零|又)?(?:(?<half>半)|(?<months>${NUMERAL})个月)?`,
  area: `(?<amount>${NUMERAL})(?:个?平方米|个?平米|个?平方|平|m2|方)`,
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
  const { label, loosely, of, counts, adds } = saying;
  const figure = UNITS[counts ?? 'yuan'];
  const rule = (source: string, upTo = Infinity): Rule => [
    new RegExp(source, 'uy'),
    ({ groups }) => {
      const value = measure(counts, groups);
      return value === undefined || value > upTo ? undefined : { is: 'told', input, value, adds };
    },
  ];
  const labelled = (words: string, upTo?: number): Rule[] => [
    rule(`(?:${words})${LINK}${figure}`, upTo),
    rule(`${figure}的?(?:${words})`, upTo),
  ];
  return [
    ...(label ? labelled(label) : []),
    ...(loosely ? labelled(loosely, LOOSELY_UP_TO) : []),
    ...(of ? [rule(`${figure}的?(?=${of})`)] : []),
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

function rulesOf({ subject, says, beside = '' }: Reads): Rule[] {
  const words = (source: string, part: Part): Rule[] =>
    wordsOf(source).map((word) => [new RegExp(word, 'uy'), () => part]);
  return [
    ...Object.entries<Saying | undefined>(says).flatMap(([input, saying]) => [
      ...(saying ? figureRules(input, saying) : []),
      ...Object.entries(saying?.choices ?? {}).flatMap(([value, source]) =>
        words(source, { is: 'told', input, value, names: saying?.names }),
      ),
    ]),
    ...words(subject, { is: 'subject' }),
    ...words(ASKS_FIGURE, { is: 'ask' }),
    ...words(`${beside}|${EVERYDAY_WORDS}|[\\s\\p{P}]`, { is: 'other' }),
  ];
}

/** Reads the longest word at each place; nothing when there is one that no rule knows. */
function partsOf(text: string, rules: readonly Rule[]): Part[] | undefined {
  const parts: Part[] = [];
  for (let at = 0; at < text.length;) {
    let [longest, part]: [number, Part | undefined] = [0, undefined];
    for (const [pattern, read] of rules) {
      pattern.lastIndex = at;
      const found = pattern.exec(text);
      const next = found && found[0].length > longest && read(found);
      if (next) [longest, part] = [found[0].length, next];
    }
    if (!part) return undefined;
    parts.push(part);
    at += longest;
  }
  return parts;
}

/** What was told, by input; nothing when that is nothing, or the same in two ways. */
function gather(parts: readonly Part[]): Told | undefined {
  const told: Told = {};
  for (const part of parts) {
    if (part.is !== 'told') continue;
    const { input, value, adds } = part;
    const before = told[input];
    if (before !== undefined && before !== value && !adds) return undefined;
    told[input] = adds ? Number(before ?? 0) + Number(value) : value;
  }
  return Object.keys(told).length > 0 ? told : undefined;
}

/** What is still to be asked for; nothing when the figures don't go together. */
function missingFrom({ ways, decides }: Reads, told: Told): string[] | undefined {
  const given = Object.keys(told);
  const fitting = ways
    .filter((way) => given.every((input) => way.includes(input) || way.includes(`${input}?`)))
    .map((way) => way.filter((input) => !input.endsWith('?') && !given.includes(input)))
    .toSorted((a, b) => a.length - b.length);
  const [least] = fitting;
  const open = least?.length === 0 && decides?.(told);
  return open ? [open] : least;
}

export interface Calculation {
  name: string;
  topic: string;
  examples: readonly string[];
  reserve: string | undefined;
  /** Complete: the calculator's arguments. */
  args?: CalcArgs;
  /** What has to be asked for. */
  missing: string[];
}

const rules = new Map<string, Rule[]>();

/** Full-width digits, Traditional characters and blanks between them make no difference. */
const plain = (question: string): string =>
  simplified(question.normalize('NFKC'))
    .toLowerCase()
    .replace(/(?<![a-z\d])\s+|\s+(?![a-z\d])/g, '');

/** The calculation that a question asks for, if it says so in words that are all understood. */
export function readQuestion(question: string): Calculation | undefined {
  const text = plain(question);
  if (text.length > LONGEST) return undefined;
  for (const [name, { topic = '', reads }] of ALL_QUESTIONS) {
    if (!reads) continue;
    if (!rules.has(name)) rules.set(name, rulesOf(reads));
    const parts = partsOf(text, rules.get(name)!);
    const content = parts?.filter(({ is }) => is !== 'other') ?? [];
    const names = content.map(
      (part) => part.is === 'subject' || (part.is === 'told' && part.names),
    );
    // "标的额 50 万的诉讼费" asks as well as "诉讼费多少" does.
    const asks = content.some(({ is }) => is === 'ask') || names[0] || names.at(-1);
    const told = gather(content);
    const missing = told && missingFrom(reads, told);
    if (!names.includes(true) || !asks || !missing) continue;
    return {
      name,
      topic,
      examples: reads.examples,
      reserve: reads.reserve,
      missing: missing.map((input) => reads.says[input]?.name ?? ''),
      ...(missing.length === 0 && { args: inputArgs(name, told) }),
    };
  }
  return undefined;
}
