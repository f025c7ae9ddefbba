import { isTraditional, simplified } from '../../../support/values/simplified.ts';
import { corrected } from './corrections.ts';
import { figuresIn, type Figure, type Unit } from './figures.ts';
import { placesIn, type Place } from './place.ts';

/** A question, read once for all matters: its words, whose law it means, and its figures. */
export interface Reading {
  /** In simplified characters and small letters, without blanks. */
  text: string;
  figures: readonly Figure[];
  /** Several when it compares them. */
  places: readonly Place[];
  /** A country or region that has no rules here. */
  placeName?: string;
  /** Written as in Hong Kong. */
  traditional: boolean;
}

const CANTONESE: Readonly<Record<string, string>> = {
  嘅: '的',
  咗: '了',
  係: '是',
  系: '是',
  喺: '在',
  哋: '们',
  冇: '没有',
  唔: '不',
  嚟: '来',
};

/** One number in groups: 12 000, 138 0013 8000, 1 亿 2000 万 */
const SPACED = /(?<!\d)(?:\d{1,3}(?:\s\d{3})+(?!\d)|1\d\d\s\d{4}\s\d{4}|\d+\s[亿万]\s\d+\s[万千])/g;
/** Elsewhere a blank parts two numbers: 月薪 8000 3 年. One digit more still belongs to 1 万 8. */
const BETWEEN_NUMBERS =
  /(?<=\d)\s+(?=\d)|(?<=[百千万亿kw])\s+(?=\d{2}|[\d一二两三四五六七八九][百千万])/g;

const asTyped = (question: string): string =>
  question
    .normalize('NFKC')
    .toLowerCase()
    .replace(SPACED, (number) => number.replace(/\s/g, ''))
    .replace(BETWEEN_NUMBERS, ',')
    .replace(/(?<![a-z])\s+|\s+(?![a-z])/g, '');

/** Whose law is meant, told without reading all figures of a long text. */
export const placesOf = (question: string): readonly Place[] =>
  placesIn(simplified(asTyped(question))).places;

export function read(question: string): Reading {
  const typed = asTyped(question);
  const plain = simplified(typed);
  const words = plain
    .replace(/[嘅咗喺哋冇唔嚟]|(?<!关|联|体)系(?!统|列|数)/g, (word) => CANTONESE[word] ?? word)
    .replace(/不啱/g, '不对')
    .replace(/几多/g, '多少')
    .replace(/几时/g, '什么时候')
    .replace(/[点](?=计|算|样)/g, '怎么')
    .replace(/增值税/g, (word, at: number) => (plain[at - 1] === '地' ? word : 'vat'));
  const text = corrected(words);
  const { places, name } = placesIn(text);
  return {
    text,
    figures: figuresIn(text),
    places,
    ...(name && { placeName: name }),
    traditional: isTraditional(typed),
  };
}

/**
 * What the figures of a matter are called, and what they count. `loosely` names it where nothing else does: 每月 8000.
 * Several of one that `adds` are added up.
 */
export type Labels<Role extends string> = Readonly<
  Record<Role, { words: RegExp; loosely?: RegExp; unit?: Unit; adds?: boolean }>
>;

export interface Told<Role extends string> {
  told: Partial<Record<Role, number>>;
  /** The words around each figure that has a role. */
  around: Partial<Record<Role, string>>;
  /** Figures without a label. */
  open: Figure[];
  /** The same was told twice, or not exactly. */
  unclear: boolean;
}

const CLAUSE_END = /[,。;!?\n]/;

/** The nearest label before a figure, or the first one behind it that belongs to no other. */
export function assign<Role extends string>(
  { text, figures }: Reading,
  labels: Labels<Role>,
): Told<Role> {
  const result: Told<Role> = { told: {}, around: {}, open: [], unclear: false };
  const roles = Object.entries(labels) as [Role, Labels<Role>[Role]][];
  let used = 0;
  for (const [place, figure] of figures.entries()) {
    const from = Math.max(used, figures[place - 1]?.end ?? 0);
    const all = text.slice(from, figure.at);
    const before = all.split(CLAUSE_END).at(-1)!;
    const after = text.slice(figure.end, figures[place + 1]?.at).split(CLAUSE_END)[0]!;
    const fitting = roles.filter(([, { unit = 'yuan' }]) => unit === figure.unit);
    const nearest = (segment: string, label: 'words' | 'loosely' = 'words') =>
      fitting
        .flatMap(([role, { [label]: words }]) => {
          const last = words && [...segment.matchAll(new RegExp(words, 'g'))].at(-1);
          return last ? [{ role, end: last.index + last[0].length, length: last[0].length }] : [];
        })
        .toSorted((a, b) => b.end - a.end || b.length - a.length)[0]?.role;
    const [next] = fitting
      .flatMap(([role, { words }]) => {
        const first = words.exec(after);
        return first ? [{ role, at: first.index, length: first[0].length }] : [];
      })
      .toSorted((a, b) => a.at - b.at || b.length - a.length);
    let role = nearest(before);
    if (!role && next) {
      ({ role } = next);
      used = figure.end + next.at + next.length;
    }
    role ??= nearest(all) ?? nearest(before, 'loosely') ?? nearest(after, 'loosely');
    if (!role) {
      result.open.push(figure);
      continue;
    }
    const known = result.told[role];
    if (figure.vague || figure.currency) result.unclear = true;
    if (known !== undefined && known !== figure.value && !labels[role].adds) result.unclear = true;
    result.told[role] = labels[role].adds ? (known ?? 0) + figure.value : figure.value;
    result.around[role] = `${result.around[role] ?? ''}${before}#${after}`;
  }
  return result;
}
