import type { Question, Scene, Source } from '../scene.ts';

/** An answer of rules, lists and ways to do it, that needs few or no figures of the question. */
export const note = (
  kinds: string[],
  words: string,
  answer: string | ((question: Question) => string),
  ...sources: [title: string, authority: string, type?: Source['source_type']][]
): Scene => ({
  kinds,
  words,
  answer: typeof answer === 'string' ? () => answer : answer,
  confidence: sources.length > 0 ? 0.92 : 0.8,
  ...(sources.length > 0 && {
    sources: sources.map(([title, authority, source_type = 'regulation']) => ({
      title,
      authority,
      source_type,
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'hybrid',
    })),
  }),
});

/** The same in Traditional Chinese. */
export const hongKongNote = (...parts: Parameters<typeof note>): Scene => ({
  ...note(...parts),
  traditional: true,
});
