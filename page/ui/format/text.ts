import { hasForeignLetters } from '#bridge/rules/unseen-signs.ts';

/** Chinese characters are twice as wide as others. */
export const widthOf = (text: string): number =>
  text.length + (text.match(/[^\0-ÿ]/g)?.length ?? 0);

/** Never half an emoji. */
export const firstCharacters = (text: string, count: number): string =>
  Array.from(text).slice(0, count).join('');

/** A text of more than `most` characters is cut to `kept` of them and the mark. */
export const shorten = (text: string, most: number, { kept = most, mark = '…' } = {}): string =>
  firstCharacters(text, most) === text ? text : firstCharacters(text, kept) + mark;

/**
 * For texts that break between their clauses (`break-keep`): neither the blank beside a Latin word or a number nor the
 * sign in 60-80% and 保守/平衡 ends a line, and no line begins with a dash.
 */
export const holdClauses = (text: string): string =>
  text
    .replace(/ (?=—)|(?<=\p{Script=Han}) (?=[\w¥α-ω])|(?<=[\w%α-ω]) (?=\p{Script=Han})/gu, '\u{A0}')
    .replace(/(?<=\d-|\/)(?=\S)/g, '\u{2060}');

/** For a key that comes from outside: "constructor" is no row of any table. */
export const lookUp = <Value>(table: Record<string, Value>, key: unknown): Value | undefined =>
  typeof key === 'string' && Object.hasOwn(table, key) ? table[key] : undefined;

/** The last part of a path, whichever system wrote it. */
export const fileNameOf = (path: string): string => path.replace(/^.*[/\\]/s, '');

/** A mail address as a question names it. */
export function mailAddress(address: string): string {
  const at = address.lastIndexOf('@') + 1;
  const host = address.slice(at);
  if (!hasForeignLetters(host)) return address;
  return address.slice(0, at) + (URL.parse(`http://${host}`)?.host ?? '?');
}
