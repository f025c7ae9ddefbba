import { beginningOf } from '#local-service/core/beginning.ts';
import type { Service } from '#local-service/core/service.ts';

const MOST_CONVERSATIONS = 100;
const MOST_QUESTIONS = 20;
/** What is longer has a file's text in it, of which nothing is calculated. */
const LONGEST = 500;

/** What was asked in a conversation before this question, which is remembered for the next one. */
export function earlierQuestions(
  { store }: Service,
  conversation: string,
  question: string,
): string[] {
  if (!conversation) return [];
  const all = store.of<string[]>('questions');
  const earlier = all[conversation] ?? [];
  // Behind all others: the one that was silent longest goes first.
  delete all[conversation];
  all[conversation] = [...earlier, beginningOf(question, LONGEST)].slice(-MOST_QUESTIONS);
  const [oldest = '', ...others] = Object.keys(all);
  if (others.length >= MOST_CONVERSATIONS) delete all[oldest];
  return earlier;
}
