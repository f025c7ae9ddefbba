import { inputArgs } from '#bridge/calculators/args.ts';
import type { CalcArgs } from '#bridge/calc.ts';
import { simplified } from '../../../support/values/simplified.ts';
import { MAINLAND, PERSON } from './everyday-words.ts';
import type { Question, Reads, Told } from './question.ts';
import { ALL_QUESTIONS } from './questions/index.ts';
import { rulesOf, type Part, type Rule } from './rules.ts';

/**
 * A question is calculated only when every word of it is understood: a figure that looks exact and is wrong does more
 * harm than none. So nothing has to be forbidden; 退休, 美元 and 离婚 are simply no words that a calculator knows.
 */

/** Nobody puts more into one question for a figure. */
const LONGEST = 120;
const IN_THE_MAINLAND = '是内地的员工（离线时只按内地法律计算）';

/** Reads the longest word at each place; nothing when there is one that no rule knows. */
function partsOf(text: string, subject: string, known: readonly Rule[]) {
  const names = new RegExp(subject, 'uy');
  const parts: (Part & { names: boolean; words: string })[] = [];
  for (let at = 0; at < text.length;) {
    let [longest, part]: [number, Part | undefined] = [0, undefined];
    for (const [pattern, read] of known) {
      pattern.lastIndex = at;
      const found = pattern.exec(text);
      const next = found && found[0].length > longest && read(found);
      if (next) [longest, part] = [found[0].length, next];
    }
    if (!part) return undefined;
    names.lastIndex = at;
    parts.push({ ...part, names: names.test(text), words: text.slice(at, at + longest) });
    at += longest;
  }
  return parts;
}

const ONE_PERSON = new RegExp(`^(?:${PERSON})$`, 'u');
const CLAUSE_END = /^[^\P{P}、]$/u;

/** A wage is one person's: whose, isn't clear when a clause such as 我老公我月薪 3 万 names several. */
function isOpenWhose({ says }: Reads, parts: readonly (Part & { words: string })[]): boolean {
  const clauses: (typeof parts)[number][][] = [[]];
  for (const part of parts) {
    if (CLAUSE_END.test(part.words)) clauses.push([]);
    else clauses.at(-1)!.push(part);
  }
  return clauses.some(
    (clause) =>
      clause.some((part) => part.is === 'told' && says[part.input]?.ofOne) &&
      new Set(clause.flatMap(({ words }) => (ONE_PERSON.test(words) ? words : []))).size > 1,
  );
}

/** What was told, by input; nothing when the same was told in two ways. */
function gather(parts: readonly Part[]): Told | undefined {
  const told: Told = {};
  for (const part of parts) {
    if (part.is !== 'told') continue;
    const { input, value, adds } = part;
    const before = told[input];
    if (before !== undefined && before !== value && !adds) return undefined;
    told[input] = adds ? Number(before ?? 0) + Number(value) : value;
  }
  return told;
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
  reads: Reads;
  /** Complete: the calculator's arguments. */
  args?: CalcArgs | undefined;
  /** What has to be asked for. */
  missing: string[];
}

const rules = new Map<string, Rule[]>();

/** Full-width digits and blanks between characters make no difference. */
const plain = (question: string): string =>
  question
    .normalize('NFKC')
    .toLowerCase()
    .replace(/(?<![a-z\d])\s+|\s+(?![a-z\d])/g, '');

function readFor(
  text: string,
  name: string,
  { topic = '', reads }: Question,
): Calculation | undefined {
  if (!reads || !new RegExp(reads.subject, 'u').test(text)) return undefined;
  if (!rules.has(name)) rules.set(name, rulesOf(reads));
  const parts = partsOf(text, reads.subject, rules.get(name)!) ?? [];
  const content = parts.filter(({ is, names }) => is !== 'other' || names);
  // "标的额 50 万的诉讼费" asks as well as "诉讼费多少" does.
  const asks = content.some(({ is }) => is === 'ask') || content[0]?.names || content.at(-1)?.names;
  const told = gather(content);
  const missing = told && missingFrom(reads, told);
  if (!missing || !asks || !content.some(({ names }) => names)) return undefined;
  if (isOpenWhose(reads, parts)) return undefined;

  // Nothing is known yet, or a number too many.
  const open = content.some(({ is }) => is === 'open');
  if (open ? missing.length === 0 : Object.keys(told).length === 0) return undefined;
  return {
    name,
    topic,
    reads,
    missing: missing.map((input) => reads.says[input]?.name ?? ''),
    ...(missing.length === 0 && { args: inputArgs(name, told) }),
  };
}

/** The calculation that a question asks for, if it says so in words that are all understood. */
export function readQuestion(question: string): Calculation | undefined {
  const asTyped = plain(question);
  if (asTyped.length > LONGEST) return undefined;
  const text = simplified(asTyped);
  for (const [name, one] of ALL_QUESTIONS) {
    const calculation = readFor(text, name, one);
    if (!calculation) continue;
    // Whoever writes as in Hong Kong may mean its law.
    const { mainland } = calculation.reads;
    const isClear =
      text === asTyped || !mainland || new RegExp(`${mainland}|${MAINLAND}`).test(text);
    return isClear
      ? calculation
      : { ...calculation, args: undefined, missing: [IN_THE_MAINLAND, ...calculation.missing] };
  }
  return undefined;
}
