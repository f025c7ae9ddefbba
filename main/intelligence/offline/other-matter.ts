import { WAYS } from './calculation/ways/index.ts';
import { INTENT_RULES } from './intents.ts';
import { isKnownWith } from './reading/known-words.ts';

/** All that the program can tell to be a matter of its own. */
const MATTERS = [
  ...INTENT_RULES.flatMap(({ keywords }) =>
    Object.keys(keywords).map((word) => word.toLowerCase()),
  ),
  ...WAYS.flatMap(({ results, inputs }) => [
    results,
    ...Object.values(inputs).map(({ words = '' }) => words),
  ]),
  '律师费|加班费|谁付|谁出|几天|多久|费|比例',
].join('|');

/** Tells no figure, and nothing that could change the question beside it. */
export const isOtherMatter = (text: string): boolean =>
  !/\d|[一二两三四五六七八九十][万千百年]/.test(text) && isKnownWith(text, MATTERS);
