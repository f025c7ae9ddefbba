import type { ExtractedFact } from '#bridge/records/memory.ts';
import { simplified } from '../../support/values/simplified.ts';
import { IN_BETWEEN, STATEMENTS, type Statement } from './statements.ts';
import { WORDS } from './words.ts';

/** Whoever writes more has pasted it. */
const LONGEST = 300;
/** A letter, whose 我们 is whoever wrote it. */
const LETTER = /贵(?:公?司|所|方|行|局|处|单位|院|校)|此致|特此/;

const GAP = '[,;.!、。\\s]';
/** No question mark follows, nor 对吗, 还是… or 这句话…. */
const END = `(?=$|${GAP})(?!${GAP}?(?:(?:对|是|好|行|可以|合适|没错)(?:吗|吧|么|不|没)|怎么样|如何|还是|这[句段]))`;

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
  const { says, corrects = [], hints = [] } = statement;
  return {
    statement,
    says: [...says, ...corrects.map((one) => `{我们}${one}`)].map(sentence),
    corrects: corrects.map(sentence),
    hints: hints.map(sentence),
  };
});
const inBetween = IN_BETWEEN.map(sentence);
const REMEMBER = /^(?:请|帮我|麻烦你?)*(?:记住|记一?下|记得)[:,\s]*/;

const CANTONESE: Readonly<Record<string, string>> = {
  哋: '们',
  喺: '在',
  嘅: '的',
  咗: '了',
  喇: '了',
};
/** However it was typed, one set of sentences reads it. Each character stays in its place. */
const plain = (text: string): string =>
  simplified(text)
    .replace(/[！-～]/g, (wide) => String.fromCharCode(wide.charCodeAt(0) - 0xfee0))
    .replace(/[A-Z]/g, (letter) => letter.toLowerCase())
    .replace(/[哋喺嘅咗喇]/g, (character) => CANTONESE[character]!);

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

type IsKnown = (key: string) => boolean;
interface Clause {
  length: number;
  fact?: ExtractedFact | undefined;
}

/** The clause that a text begins with, if it is a statement or may stand before one. */
function clauseAt(text: string, subject: string, isKnown: IsKnown): Clause | undefined {
  const typed = subject + text;
  const read = plain(typed);
  for (const { statement, says, corrects, hints } of rules) {
    const known = isKnown(statement.key);
    for (const pattern of [...says, ...(known ? corrects : []), ...hints]) {
      const found = pattern.exec(read);
      const sure = !hints.includes(pattern);
      const fact = found && factIn(statement, found, typed, sure);
      if (fact)
        return {
          length: found[0].length - subject.length,
          fact: known && !sure ? undefined : fact,
        };
    }
  }
  const between = inBetween.map((pattern) => pattern.exec(read)?.[0].length ?? 0);
  const length = Math.max(...between) - subject.length;
  return length > 0 ? { length } : undefined;
}

/**
 * What a message tells about the user. People say who they are first: behind a question or a request, 我们 may belong
 * to a letter, a case or a quotation. So it's read up to the first words that are no such statement.
 */
export function extractFactsFromText(
  message: string,
  isKnown: IsKnown = () => false,
): ExtractedFact[] {
  const facts: ExtractedFact[] = [];
  if (message.length > LONGEST || LETTER.test(plain(message))) return facts;
  const [asked = ''] = REMEMBER.exec(plain(message.trim())) ?? [];
  let rest = message.trim().slice(asked.length);
  // Who has been named need not be named again: 我们公司在深圳，是小规模纳税人.
  let subject = asked && '我们';
  while (rest) {
    const clause =
      clauseAt(rest, '', isKnown) ?? (subject ? clauseAt(rest, subject, isKnown) : undefined);
    if (!clause) break;
    if (clause.fact) facts.push(clause.fact);
    if (/^[我咱本]/.test(rest)) subject = '我们';
    rest = rest.slice(clause.length).replace(LEADING_GAPS, '');
  }
  return facts;
}
