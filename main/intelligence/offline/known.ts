import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { runCalc } from '../../calc/engine.ts';
import { isTraditional } from '../../support/values/simplified.ts';
import { formatCalcResult } from './calculation/result-text.ts';
import { asRulesSay, beginningOf } from './classify.ts';
import { BUILTIN_SNIPPETS, type KnowledgeSnippet } from './knowledge/snippets.ts';
import { isForeignLaw, replyTo } from './matters/index.ts';
import { calcCommandReply } from './replies.ts';

const RULE_CONFIDENCE = 0.9;

export const fromSnippet = ({
  id,
  answer,
  confidence,
}: Omit<KnowledgeSnippet, 'patterns' | 'category'>): OfflineAnswer => ({
  text: answer,
  source: 'knowledge',
  confidence,
  references: [id],
  suggestOnline: confidence < 0.9,
});

/** In the characters that the question is written in. */
export const answerTo = (
  question: string,
  { answer, inSimplified = answer }: KnowledgeSnippet,
): string => (isTraditional(question) ? answer : inSimplified);

export function builtIn(typed: string): OfflineAnswer | undefined {
  const question = beginningOf(typed);
  if (isForeignLaw(question)) return undefined;
  const text = asRulesSay(question);
  const found = BUILTIN_SNIPPETS.filter(({ patterns }) => patterns.some((one) => one.test(text)));
  const [surest] = found.toSorted((a, b) => b.confidence - a.confidence);
  return surest && fromSnippet({ ...surest, answer: answerTo(question, surest) });
}

/** A fixed text that is sure of itself. */
export const said = (text: string): OfflineAnswer => ({
  text,
  source: 'pattern',
  confidence: 0.95,
  references: [],
  suggestOnline: false,
});

const counted = (name: string, text: string): OfflineAnswer => ({
  text,
  source: 'calc',
  confidence: 0.98,
  references: [name],
  suggestOnline: false,
});

/** /诉讼费 50 万 asks as well as 诉讼费 50 万 does. */
export const withoutSlash = (typed: string): string =>
  typed.replace(/^\/(?:calc(?![a-z]))?\s*/i, '');

/** What this machine calculates or knows by itself: an answer, or a request for what is missing. */
export function knownAnswer(typed: string): OfflineAnswer | undefined {
  const howTo = calcCommandReply(typed);
  if (howTo) return said(howTo);
  const question = withoutSlash(typed);
  const reply = replyTo(question);
  if (!reply) return builtIn(question);
  switch (reply.is) {
    case 'calculated': {
      const { name, args, assumes } = reply;
      const run = runCalc(name, args);
      return run.success
        ? {
            ...counted(name, formatCalcResult(name, run.result, assumes)),
            calcResult: { scriptName: name, output: run.result },
          }
        : undefined;
    }
    case 'figures':
      return counted(reply.name, reply.text);
    case 'asked': {
      const { topic, missing, example } = reply;
      return said(
        `要算出${topic}，请写明：**${missing.join('**、**')}**。\n\n例如：「${example}」。`,
      );
    }
    case 'rule':
    default: {
      const { name: id, text: answer } = reply;
      const snippet = BUILTIN_SNIPPETS.find((one) => one.id === id);
      return fromSnippet({ id, answer, confidence: snippet?.confidence ?? RULE_CONFIDENCE });
    }
  }
}
