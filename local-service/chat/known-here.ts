import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { askedBack } from '#main/intelligence/offline/calculation/asked-back.ts';
import { understand } from '#main/intelligence/offline/calculation/calculate.ts';
import { withRemark } from '#main/intelligence/offline/calculation/result-text.ts';
import { LOOKS_BACK } from '#main/intelligence/offline/follow-up/completed.ts';
import { knownAnswer, said, type Context } from '#main/intelligence/offline/known.ts';
import { isHongKongs } from '#main/intelligence/offline/reading/place.ts';

/** 怎么计算, 什么时候计算 and 谁来计算 are questions. */
const ORDER = /(?<![么何样谁][^，,。；;\n]*)(?:[计估测]算|算一下)(?:一下)?([^，,。；;和及与\n]+)/;

/** So ends a scenario's question, which tells no figures yet. */
const ASKS_FOR_FACTS = /请按[^，。]+来算，缺什么先问我。$/;

/** 计算案件受理费, where a longer question orders that and tells no figures. */
function orderIn(question: string): string | undefined {
  const [, wanted = ''] = ORDER.exec(question) ?? [];
  const asked = question.replace(ASKS_FOR_FACTS, '');
  const order = asked === question ? `计算${wanted}` : asked;
  const [whole, part] = [understand(question), understand(order)];
  if (!whole || !part || part.unknown.length + part.empty.length > 0) return undefined;
  return Object.keys(whole.told).length + whole.open.length === 0 ? order : undefined;
}

/** What the program calculates or knows by itself; an order without figures is asked for them. */
export function knownHere(
  question: string,
  { earlier = [], solutionId }: Context,
): OfflineAnswer | undefined {
  const orders = earlier.slice(-LOOKS_BACK).map((one) => orderIn(one) ?? one);
  const answer = knownAnswer(question, { earlier: orders, solutionId });
  if (answer || isHongKongs(question, solutionId)) return answer;
  const order = orderIn(question);
  const understood = order && understand(order);
  return understood
    ? said(withRemark(askedBack(understood, order), '这里只计算这一项。如有其他问题，请单独再问。'))
    : undefined;
}
