import { inputArgs } from '#bridge/calculators/args.ts';
import type { CalcArgs } from '#bridge/calc.ts';
import { simplified } from '../../../support/values/simplified.ts';
import type { Reads, Told } from './question.ts';
import { ALL_QUESTIONS } from './questions/index.ts';
import { rulesOf, type Part, type Rule } from './rules.ts';

/**
 * A question is calculated only when every word of it is understood: a figure that looks exact and is wrong does more
 * harm than none. So nothing has to be forbidden; 退休, 美元 and 离婚 are simply no words that a calculator knows.
 */

/** Nobody puts more into one question for a figure. */
const LONGEST = 120;

/** Reads the longest word at each place; nothing when there is one that no rule knows. */
function partsOf(text: string, known: readonly Rule[]): Part[] | undefined {
  const parts: Part[] = [];
  for (let at = 0; at < text.length;) {
    let [longest, part]: [number, Part | undefined] = [0, undefined];
    for (const [pattern, read] of known) {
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
    const open = content.some(({ is }) => is === 'open');
    // Nothing is known yet, or a number too many.
    if (open ? missing.length === 0 : Object.keys(told).length === 0) continue;
    return {
      name,
      topic,
      reads,
      missing: missing.map((input) => reads.says[input]?.name ?? ''),
      ...(missing.length === 0 && { args: inputArgs(name, told) }),
    };
  }
  return undefined;
}
