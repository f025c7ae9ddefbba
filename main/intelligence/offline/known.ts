import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { isInForce, outsideOf } from '../../calc/rates/reliefs.ts';
import { isTraditional } from '../../support/values/simplified.ts';
import { askedBack } from './calculation/asked-back.ts';
import { calculated, isComplete, understand, type Understood } from './calculation/calculate.ts';
import { withRemark } from './calculation/result-text.ts';
import { asRulesSay } from './classify.ts';
import { completed } from './follow-up/completed.ts';
import { BUILTIN_SNIPPETS, type KnowledgeSnippet } from './knowledge/snippets.ts';
import { isOtherMatter } from './other-matter.ts';
import { isKnownWith, yearIn } from './reading/known-words.ts';
import { isHongKongs } from './reading/place.ts';
import { calcCommandReply } from './replies.ts';

/** What is known of the conversation that a question stands in. */
export interface Context {
  /** The questions before it: it may complete one of them. */
  earlier?: readonly string[];
  /** Tells whose law is meant where the question doesn't. */
  solutionId?: string | undefined;
}

export const fromSnippet = ({ id, confidence }: KnowledgeSnippet, text: string): OfflineAnswer => ({
  text,
  source: 'knowledge',
  confidence,
  references: [id],
  suggestOnline: confidence < 0.9,
});

/** In the characters that the question is written in, and with a remark where a relief has ended. */
export function answerTo(
  question: string,
  { answer, inSimplified = answer, reliefs = [] }: KnowledgeSnippet,
): string {
  const ended = reliefs.filter((relief) => !isInForce(relief, yearIn(question)));
  const text = isTraditional(question) ? answer : inSimplified;
  return ended.map((relief) => `${outsideOf(relief)}。`).reduce(withRemark, text);
}

/** A prepared answer is for its own matter: every word of the question has to belong to it. */
export const isAbout = (
  question: string,
  { subject, words = '', answer, inSimplified = answer }: KnowledgeSnippet,
): boolean =>
  !subject || (subject.test(asRulesSay(question)) && isKnownWith(question, words, inSimplified));

function builtIn(question: string): OfflineAnswer | undefined {
  const text = asRulesSay(question);
  const [surest] = BUILTIN_SNIPPETS.filter(
    (snippet) => snippet.patterns.some((one) => one.test(text)) && isAbout(question, snippet),
  ).toSorted((a, b) => b.confidence - a.confidence);
  return surest && fromSnippet(surest, answerTo(question, surest));
}

/** A fixed text that is sure of itself. */
export const said = (text: string): OfflineAnswer => ({
  text,
  source: 'pattern',
  confidence: 0.95,
  references: [],
  suggestOnline: false,
});

const asked = (understood: Understood, question: string): OfflineAnswer => ({
  ...said(askedBack(understood, question)),
  suggestOnline: understood.unknown.length > 0,
});

const ASKS = /多少|几|怎么|如何|什么|吗|呢|嗎|[?？]/;

/** Of two questions in one message both, or the one that is calculated; the other one is named. */
function eachOfTwo(question: string): OfflineAnswer | undefined {
  const parts = question.match(/[^，,。；;？?！!\n]+[，,。；;？?！!\n]*/g) ?? [];
  for (let at = parts.length - 1; at > 0; at -= 1) {
    const halves = [parts.slice(0, at).join(''), parts.slice(at).join('')];
    const answers = halves.map((half) => {
      const found = ASKS.test(half) ? understand(half) : undefined;
      return found && isComplete(found) ? calculated(found) : undefined;
    });
    const [first, second] = answers;
    if (first && second)
      return {
        ...said(`${first.text}\n\n---\n\n${second.text}`),
        source: 'calc',
        references: [...first.references, ...second.references],
      };
    const answer = first ?? second;
    const other = halves[first ? 1 : 0]!;
    if (answer && ASKS.test(other) && isOtherMatter(other)) {
      const remark = `另一个问题没有回答，请单独再问：${other.trim()}`;
      return { ...answer, text: withRemark(answer.text, remark) };
    }
  }
  return undefined;
}

/** /增值税 50 万 asks, while 增值税 50 万 may tell what was paid. */
const withoutSlash = (typed: string): string =>
  typed.replace(/^\/(?:calc(?![a-z]))?\s*(.*)/i, '$1？');

/** The only prepared answer that isn't about the mainland's law alone. */
const SPEAKS_OF_HONG_KONG = 'vat_rate_general';

/** The answer to a message that gives just what the question before it lacked, or puts one of its figures right. */
export function completedAnswer(
  message: string,
  { earlier = [], solutionId }: Context,
): OfflineAnswer | undefined {
  if (isHongKongs([...earlier, message].join('\n'), solutionId)) return undefined;
  const whole = completed(withoutSlash(message), earlier.map(withoutSlash));
  const answer = whole && (isComplete(whole) ? calculated(whole) : asked(whole, whole.text));
  return answer && { ...answer, text: withRemark(answer.text, '连同前面的问题一起回答。') };
}

/** What this machine calculates or knows by itself: an answer, or a request for what is missing. */
export function knownAnswer(typed: string, context: Context = {}): OfflineAnswer | undefined {
  const completion = completedAnswer(typed, context);
  if (completion) return completion;
  const question = withoutSlash(typed);
  if (isHongKongs(question, context.solutionId)) {
    const snippet = builtIn(question);
    return snippet?.references[0] === SPEAKS_OF_HONG_KONG ? snippet : undefined;
  }
  const howTo = calcCommandReply(typed);
  if (howTo) return said(howTo);
  const found = understand(question);
  if (!found) return builtIn(question);
  if (isComplete(found)) return calculated(found);
  const { told, unknown, open } = found;
  // 写一份说明 counts what it wants.
  const hasFigures =
    open.some(({ unit }) => unit) ||
    Object.entries(told).some(([input, value]) => typeof value === 'number' && input !== 'year');
  // 被辞退能赔多少 wants a figure, 个税怎么交 the rule.
  const wantsFigure = /多少/.test(question) && /[算交缴扣赔補补付]/.test(question);
  const wantsMore = unknown.length === 0 && (hasFigures || wantsFigure);
  // 2026 年起增值税有什么变化 wants no sum either.
  const isUnclear =
    hasFigures && unknown.length > 0 && (/[多几算]/.test(question) || !ASKS.test(typed));
  return (
    eachOfTwo(question) ??
    (wantsMore && hasFigures ? asked(found, question) : undefined) ??
    builtIn(question) ??
    (wantsMore || isUnclear ? asked(found, question) : undefined)
  );
}
