import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { rememberedFrom } from '../user-memory/remembered.ts';
import { withRemark } from './calculation/result-text.ts';
import { beginningOf, classifyIntent, metaIntent } from './classify.ts';
import {
  answerTo,
  completedAnswer,
  fromSnippet,
  isAbout,
  knownAnswer,
  said,
  type Context,
} from './known.ts';
import { snippetBySimilarity, storedSnippet } from './knowledge/store.ts';
import { isHongKongs } from './reading/place.ts';
import { FALLBACK, guidance, META_REPLIES, rememberedReply } from './replies.ts';

function similar(question: string, { solutionId }: Context): OfflineAnswer | undefined {
  const found = snippetBySimilarity(question);
  // Prepared answers are the mainland's, stored ones come from the solution's own service.
  const isForeign = found?.snippet.subject && isHongKongs(question, solutionId);
  if (!found || isForeign || !isAbout(question, found.snippet)) return undefined;
  const confidence = Math.min(0.88, found.snippet.confidence * found.similarity * 2);
  return {
    ...fromSnippet(found.snippet, answerTo(question, found.snippet)),
    confidence,
    suggestOnline: confidence < 0.7,
  };
}

const CALCULATED_HERE = '以上为本地离线计算结果，精确度与在线版一致。';

const asCalculated = (known: OfflineAnswer): OfflineAnswer =>
  known.source === 'calc' ? { ...known, text: withRemark(known.text, CALCULATED_HERE) } : known;

/** An answer that was stored counts as much as a prepared one; neither goes before a figure. */
function certain(question: string, context: Context): OfflineAnswer | undefined {
  const known = knownAnswer(question, context);
  if (known && known.source !== 'knowledge') return asCalculated(known);
  const stored = storedSnippet(question);
  return stored && stored.confidence >= Math.max(0.7, known?.confidence ?? 0)
    ? fromSnippet(stored, stored.answer)
    : known;
}

/** Whoever only tells something, or asks to remember it, wants to know whether it was kept. */
function remembered(question: string, context: Context): OfflineAnswer | undefined {
  const { facts, rest, asked } = rememberedFrom(question);
  if (facts.length === 0 || (rest && !asked)) return undefined;
  const more = rest && certain(rest, context);
  if (more) return { ...more, text: `${rememberedReply(facts)}\n\n${more.text}` };
  return { ...said(rememberedReply(facts, rest !== '')), source: 'memory' };
}

const HONG_KONG =
  '沒有寫明地區的問題按香港處理，本機沒有香港的計算和規定；內地的問題請寫明「內地」。';

/** Answers by rules alone: from a calculator, from prepared knowledge, or by saying what is missing. */
export function generateOfflineAnswer(text: string, context: Context = {}): OfflineAnswer {
  const question = beginningOf(text);

  const meta = metaIntent(question);
  if (meta) {
    // Who greets and asks in one sentence gets an answer to the question.
    const asked = meta.rest && (remembered(meta.rest, context) ?? certain(meta.rest, context));
    const isQuestion = asked && (asked.source !== 'pattern' || /多少|几|\d/.test(meta.rest));
    return isQuestion ? asked : said(META_REPLIES[meta.intent]);
  }

  const completion = completedAnswer(question, context);
  const answer =
    (completion && asCalculated(completion)) ??
    remembered(question, context) ??
    certain(question, context) ??
    similar(question, context);
  if (answer) return answer;

  const intent = classifyIntent(question);
  const isGuided = intent.confidence >= 0.3;
  const isForeign = isHongKongs(question, context.solutionId);
  // There the way to ask for a calculation would lead to none.
  const { subIntent: _, ...topic } = intent;
  const reply = isGuided ? guidance(isForeign ? topic : intent, question) : FALLBACK;
  return {
    text: isForeign ? withRemark(reply, HONG_KONG) : reply,
    source: isGuided ? 'pattern' : 'fallback',
    confidence: isGuided ? intent.confidence * 0.5 : 0.1,
    references: [],
    suggestOnline: true,
  };
}
