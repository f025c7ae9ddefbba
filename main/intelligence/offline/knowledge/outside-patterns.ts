import { createContext, Script, type Context } from 'node:vm';

/** Patterns that came with stored answers: any of them may be broken, or take for ever. */

const LONGEST_PATTERN = 200;
const LONGEST_QUESTION = 500;
const TIME_LIMIT_MS = 15;
const ATTEMPTS = 3;

/** Those that can be used. One that matches nothing at all would answer every question. */
export const compilePatterns = (sources: readonly string[]): RegExp[] =>
  sources.flatMap((source) => {
    if (source.length > LONGEST_PATTERN) return [];
    try {
      const pattern = new RegExp(source, 'i');
      return pattern.test('') ? [] : [pattern];
    } catch {
      return [];
    }
  });

interface Round {
  lists: RegExp[][];
  question: string;
  at: number;
  hits: number[];
}

const ROUND = new Script(`
  for (; at < lists.length; at += 1) {
    if (lists[at].some((pattern) => pattern.test(question))) hits.push(at);
  }
`);
let context: (Context & Round) | undefined;

/**
 * The places of the lists with a matching pattern. A list that runs out of time twice is emptied for good: once may be
 * the fault of a busy machine.
 */
export function matchingLists(lists: RegExp[][], question: string): number[] {
  if (lists.length === 0) return [];
  const round: Round = { lists, question: question.slice(0, LONGEST_QUESTION), at: 0, hits: [] };
  context ??= createContext({ ...round }) as Context & Round;
  Object.assign(context, round);
  for (let attempt = 1, slow = -1; attempt <= ATTEMPTS; attempt += 1) {
    try {
      ROUND.runInContext(context, { timeout: TIME_LIMIT_MS });
      break;
    } catch {
      if (context.at === slow) lists[slow]?.splice(0);
      slow = context.at;
    }
  }
  return round.hits;
}
