import type { ExtractedFact, FactCategory } from '#bridge/records/memory.ts';
import { simplified } from '../../support/values/simplified.ts';
import { ASIDES, INTRODUCTIONS, STATEMENTS, type Statement } from './statements.ts';
import { WORDS } from './words.ts';

/** Whoever writes more, or several lines, has pasted it. */
const LONGEST = 300;
/** Written to somebody else, or by somebody else who is to be answered. */
const LETTER =
  /贵(?:公?司|所|方|行|局|处|单位|院|校)|你们|此致|特此|译(?:[成为]|一?下|[\s\p{P}]*$)|回复|(?:怎么样?|如何|怎样|点样?)回(?!事)/u;

const GAP = '[,;.!。\\s]';
/** No question mark follows, nor 对吗, 还是… or 这句话…. */
const END = `(?=$|${GAP})(?!${GAP}?(?:(?:对|是|好|行|可以|合适|没错)(?:吗|吧|么|不|没)|怎么样|如何|还是|这[句段]))`;

/** Run together with what follows: 请问我们公司叫… */
const GREETING = /^(?:你好|请问|請問)+(?=[我咱])/;
const LEADING_GAPS = /^[,，;；.。!！、\s]+/;

const sentence = (text: string): RegExp =>
  new RegExp(
    `^(?:${text
      .replaceAll('(', '(?:')
      .replaceAll(' ', '\\s*')
      .replaceAll(/\{(\p{Script=Han}+)\}/gu, (_, word: string) => WORDS[word]!)})${END}`,
    'du',
  );

const rules = STATEMENTS.map((statement) => {
  const { says, corrects = [], hints = [], alone = [] } = statement;
  return {
    statement,
    says: [...says, ...corrects.map((one) => `{我们}${one}`)].map(sentence),
    corrects: corrects.map(sentence),
    hints: hints.map(sentence),
    alone: alone.map(sentence),
  };
});
const introductions = INTRODUCTIONS.map(sentence);
const asides = ASIDES.map(sentence);

const CANTONESE: Readonly<Record<string, string>> = {
  哋: '们',
  喺: '在',
  嘅: '的',
  咗: '了',
  喇: '了',
  咩: '啥',
  乜: '啥',
};
/** However it was typed, one set of sentences reads it. Each character stays in its place. */
const plain = (text: string): string =>
  simplified(text)
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[A-Z]/g, (letter) => letter.toLowerCase())
    .replace(/[哋喺嘅咗喇咩乜]/g, (character) => CANTONESE[character]!);

const REMEMBER = /^(?:请|帮我|麻烦你?)*(?:记住|记一?下|记得)[:,\s]*/;
/** The words with which a message asks for being remembered. */
export const askedWith = (message: string): string => REMEMBER.exec(plain(message))?.[0] ?? '';

/** What a sentence tells; nothing when its words mean something else after all. */
function factIn(
  { category, key, confidence, means, accepts }: Statement,
  found: RegExpExecArray,
  typed: string,
  sure: boolean,
): ExtractedFact | undefined {
  const { value: words = '', quote, whose } = found.groups ?? {};
  if (!quote && accepts?.(words, sure) === false) return undefined;
  const value = means ? means[words] : typed.slice(...found.indices!.groups!['value']!);
  return value
    ? { category, key: key.replace('{谁}', whose ? `${whose}的` : '常用'), value, confidence }
    : undefined;
}

type IsKnown = (fact: { category: FactCategory; key: string; value?: string }) => boolean;
interface Clause {
  length: number;
  fact?: ExtractedFact | undefined;
  /** Counts only when the message holds nothing but statements: after 我们是代账公司, 小规模 may begin a question. */
  isBare?: boolean;
  /** Says nothing of the user. */
  isAside?: boolean;
  /** The words before what is told: "我的电话是". */
  lead?: string;
}

/** The clause that a text begins with, if it is a statement or may stand before one. */
function clauseAt(text: string, subject: string, isKnown: IsKnown): Clause | undefined {
  const typed = subject + text;
  const read = plain(typed);
  for (const { statement, says, corrects, hints, alone } of rules) {
    const all = [...says, ...(isKnown(statement) ? corrects : []), ...hints, ...alone];
    for (const pattern of all) {
      const found = pattern.exec(read);
      const sure = !hints.includes(pattern);
      const fact = found && factIn(statement, found, typed, sure);
      if (fact)
        return {
          length: found[0].length - subject.length,
          fact: !sure && isKnown(fact) ? undefined : fact,
          isBare:
            alone.includes(pattern) ||
            (subject !== '' && found.indices?.groups?.['value']?.[0] === subject.length),
          lead: typed.slice(0, found.indices?.groups?.['value']?.[0]),
        };
    }
  }
  const longest = (patterns: RegExp[]): number =>
    Math.max(...patterns.map((pattern) => pattern.exec(read)?.[0].length ?? 0)) - subject.length;
  const introduction = longest(introductions);
  if (introduction > 0) return { length: introduction };
  const aside = longest(asides);
  return aside > 0 ? { length: aside, isAside: true } : undefined;
}

/** Who has been named need not be named again: 我们公司有20人，在深圳，是小规模纳税人. */
const subjectsOf = (text: string): string[] => {
  if (/^(?:我[们司公]|咱|本)/.test(plain(text))) return ['我们公司', '我们'];
  return text.startsWith('我') ? ['我'] : [];
};

const TAKES_BACK =
  /^[哦噢啊呃唉诶]?[,\s]*(?:不对|不是|更正一下|纠正一下|[你您我]?[记说搞弄写打]?错了)/;
/** 我的电话是 138…，不对，是 139…: the second number is told like the first. */
const correctionOf = (clauses: readonly Clause[], said: string): string[] => {
  const lead = TAKES_BACK.test(plain(said))
    ? clauses.findLast(({ fact }) => fact)?.lead
    : undefined;
  return lead ? [lead.replace(/(?:是|系|为|叫做?|位于|在|[:：])?\s*$/, ''), lead] : [];
};

/** With whom it goes on to speak of. */
function nextClause(
  text: string,
  subjects: readonly string[],
  isKnown: IsKnown,
  corrected: readonly string[],
) {
  for (const subject of [...corrected, '', ...subjects]) {
    const clause = clauseAt(text, subject, isKnown);
    if (clause)
      return { ...clause, subjects: clause.isAside ? subjects : subjectsOf(subject + text) };
  }
  return undefined;
}

/**
 * What a message tells about the user, and the rest of it. People say who they are first: behind a question or a request,
 * 我们 may belong to a letter, a case or a quotation. So it's read up to the first words that are no such statement.
 */
export function readStatements(
  message: string,
  isKnown: IsKnown = () => false,
): { facts: ExtractedFact[]; rest: string } {
  const text = message.trim();
  const asked = askedWith(text);
  if (text.length > LONGEST || (!asked && text.includes('\n'))) return { facts: [], rest: text };

  // What is to be remembered replaces what was known.
  const known: IsKnown = asked ? () => false : isKnown;
  const clauses: Clause[] = [];
  let rest = text.slice(asked.length).replace(GREETING, '');
  let subjects: readonly string[] = asked ? ['我们'] : [];
  let said = '';
  while (rest) {
    const corrected = correctionOf(clauses, said);
    if (corrected.length > 0) rest = rest.replace(/^(?:应该|應該|其实|其實)(?=[是系叫在])/, '');
    const clause = nextClause(rest, subjects, known, corrected);
    if (!clause) break;
    if (clause.fact && corrected.length > 0) {
      const { key } = clause.fact;
      for (const before of clauses) if (before.fact?.key === key) delete before.fact;
    }
    clauses.push(clause);
    ({ subjects } = clause);
    said = rest.slice(0, clause.length);
    rest = rest.slice(clause.length).replace(LEADING_GAPS, '');
  }
  if (!asked && LETTER.test(plain(rest))) return { facts: [], rest: text };
  const isWhole = rest === '';
  const facts = clauses.flatMap(({ fact, isBare }) => (fact && (isWhole || !isBare) ? fact : []));
  // 我们工厂在东莞，公司在香港: neither is where the firm is.
  const clear = facts.filter((one) =>
    facts.every(({ key, value }) => key !== one.key || value === one.value),
  );
  return { facts: clear, rest };
}

export const extractFactsFromText = (message: string, isKnown?: IsKnown): ExtractedFact[] =>
  readStatements(message, isKnown).facts;
