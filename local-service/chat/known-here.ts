import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { askedBack } from '#main/intelligence/offline/calculation/asked-back.ts';
import { understand, type Understood } from '#main/intelligence/offline/calculation/calculate.ts';
import { QUESTIONS } from '#main/intelligence/offline/calculation/questions.ts';
import { withRemark } from '#main/intelligence/offline/calculation/result-text.ts';
import { knownAnswer, said, type Context } from '#main/intelligence/offline/known.ts';
import { isHongKongs } from '#main/intelligence/offline/reading/place.ts';

/** The first thing that is to be calculated, and what is wanted besides. 怎么计算 asks for the rule. */
const ORDER = /(?<!怎么|如何|怎样)(?:[计估测]算|算一下)(?:一下)?([^，,。；;、和及与\n]+)(.*)/s;

const tellsNothing = ({ told, open }: Understood): boolean =>
  Object.keys(told).length + open.length === 0;

const isPlain = ({ unknown, empty }: Understood): boolean => unknown.length + empty.length === 0;

/** 计算案件受理费, where a longer question orders that and names no figure. */
function orderIn(question: string) {
  const [, wanted = '', rest = ''] = ORDER.exec(question) ?? [];
  const text = `计算${wanted}`;
  const [whole, order] = [understand(question), understand(text)];
  // Of a list, one sum alone would be of no use.
  if (!whole || !order || rest.startsWith('、')) return undefined;
  const isClear = isPlain(order) && order.missing.length > 0;
  return isClear && [whole, order].every(tellsNothing) ? { text, order, rest } : undefined;
}

function askForFigures(question: string): OfflineAnswer | undefined {
  const found = orderIn(question);
  if (!found) return undefined;
  const { text, order, rest } = found;
  const { topic } = QUESTIONS[order.way.name];
  const asked = askedBack(order, text);
  const isPart = /\p{L}/u.test(rest);
  return said(isPart ? withRemark(asked, `这里只计算${topic}，不包括问题里的其他内容。`) : asked);
}

/** A figure alone completes an order in its own words, if not the question around it. */
function asCompletable(question: string): string {
  const whole = understand(question);
  return whole && !isPlain(whole) ? (orderIn(question)?.text ?? question) : question;
}

/** As many questions as a reply may complete. */
const LOOKS_BACK = 4;

/** What the program calculates or knows by itself; an order without figures is asked for them. */
export function knownHere(
  question: string,
  { earlier = [], solutionId }: Context,
): OfflineAnswer | undefined {
  const orders = earlier.slice(-LOOKS_BACK).map(asCompletable);
  const answer = knownAnswer(question, { earlier: orders, solutionId });
  return answer ?? (isHongKongs(question, solutionId) ? undefined : askForFigures(question));
}
