import { read } from './read.ts';
import { split } from './split.ts';
import { dictionaryOf, piecesAt, plain, type Vocabulary } from './vocabulary.ts';

const vocabulary = (words = ''): Vocabulary => ({
  inputs: { year: { label: '年份', unit: 'year' } },
  results: '',
  words,
});
const ANY = vocabulary();

/** Whether every word of a question is harmless, one of these, or stands in a text. */
export function isKnownWith(question: string, words: string, text = ''): boolean {
  const [signs, known] = [plain(question), plain(text)];
  const dictionary = dictionaryOf(vocabulary(words));
  const parts = split(signs, (at) => {
    const pieces = piecesAt(signs, at, dictionary);
    // A single sign in common says nothing.
    for (let end = at + 2; end <= signs.length && known.includes(signs.slice(at, end)); end += 1)
      pieces.push({ token: { is: 'harmless' }, end });
    return pieces;
  });
  return parts.every(({ token }) => token && token.is !== 'unknown');
}

/** The year that is asked about, else this one. */
export const yearIn = (question: string): number =>
  Number(read(question, ANY).told['year'] ?? new Date().getFullYear());
