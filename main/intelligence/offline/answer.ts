import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { rememberedFrom } from '../user-memory/remembered.ts';
import { withRemark } from './calculation/result-text.ts';
import { asRulesSay, beginningOf, classifyIntent, metaIntent } from './classify.ts';
import { completedAnswer } from './follow-up.ts';
import { answerTo, fromSnippet, knownAnswer, said } from './known.ts';
import { snippetBySimilarity, storedSnippet } from './knowledge/store.ts';
import { isForeignLaw } from './matters/index.ts';
import {
  FALLBACK,
  guidance,
  isUnclearCalculation,
  META_REPLIES,
  rememberedReply,
} from './replies.ts';

function similar(question: string): OfflineAnswer | undefined {
  const found = snippetBySimilarity(question);
  const subject = found?.snippet.subject;
  if (!found || (subject && (isForeignLaw(question) || !subject.test(asRulesSay(question)))))
    return undefined;
  const confidence = Math.min(0.88, found.snippet.confidence * found.similarity * 2);
  return {
    text: answerTo(question, found.snippet),
    source: 'knowledge',
    confidence,
    references: [found.snippet.id],
    suggestOnline: confidence < 0.7,
  };
}

const CALCULATED_HERE = '以上为本地离线计算结果，精确度与在线版一致。';

const asCalculated = (known: OfflineAnswer): OfflineAnswer =>
  known.source === 'calc' ? { ...known, text: withRemark(known.text, CALCULATED_HERE) } : known;

/** An answer that was stored counts as much as a prepared one; neither goes before a figure. */
function certain(question: string): OfflineAnswer | undefined {
  const known = knownAnswer(question);
  if (known && known.source !== 'knowledge') return asCalculated(known);
  const stored = storedSnippet(question);
  return stored && stored.confidence >= Math.max(0.7, known?.confidence ?? 0)
    ? fromSnippet(stored)
    : known;
}

/** Whoever only tells something, or asks to remember it, wants to know whether it was kept. */
function remembered(question: string): OfflineAnswer | undefined {
  const { facts, rest, asked } = rememberedFrom(question);
  if (facts.length === 0 || (rest && !asked)) return undefined;
  const more = rest && certain(rest);
  if (more) return { ...more, text: `${rememberedReply(facts)}\n\n${more.text}` };
  return { ...said(rememberedReply(facts, rest !== '')), source: 'memory' };
}

/** Answers by rules alone: from a calculator, from prepared knowledge, or by saying what is missing. */
export function generateOfflineAnswer(
  text: string,
  earlier: readonly string[] = [],
): OfflineAnswer {
  const question = beginningOf(text);

  const meta = metaIntent(question);
  if (meta) {
    // Who greets and asks in one sentence gets an answer to the question.
    const asked = meta.rest && (remembered(meta.rest) ?? certain(meta.rest));
    const isQuestion = asked && (asked.source !== 'pattern' || /多少|几|\d/.test(meta.rest));
    return isQuestion ? asked : said(META_REPLIES[meta.intent]);
  }

  const completed = completedAnswer(question, earlier);
  const answer =
    (completed && asCalculated(completed)) ??
    remembered(question) ??
    certain(question) ??
    similar(question);
  if (answer) return answer;

  const intent = classifyIntent(question);
  if (intent.confidence >= 0.3 || isUnclearCalculation(intent, question)) {
    return {
      text: guidance(intent, question),
      source: 'pattern',
      confidence: intent.confidence * 0.5,
      references: [],
      suggestOnline: true,
    };
  }
  return {
    text: FALLBACK,
    source: 'fallback',
    confidence: 0.1,
    references: [],
    suggestOnline: true,
  };
}
