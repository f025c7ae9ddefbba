import type { IntentResult, OfflineAnswer } from '#bridge/records/inference.ts';
import { runCalc } from '../../calc/engine.ts';
import { calcArguments } from './calculation/arguments.ts';
import { formatCalcResult } from './calculation/result-text.ts';
import { beginningOf, classifyIntent, metaIntent } from './classify.ts';
import { snippetByPattern, snippetBySimilarity } from './knowledge/store.ts';
import {
  calcCommandReply,
  FALLBACK,
  guidance,
  isUnclearCalculation,
  META_REPLIES,
} from './replies.ts';

function calculated({ subIntent }: IntentResult, question: string): OfflineAnswer | undefined {
  const args = subIntent && calcArguments(subIntent, question);
  const run = args && runCalc(subIntent, args);
  if (!run || !run.success) return undefined;
  return {
    text: formatCalcResult(subIntent, run.result),
    source: 'calc',
    confidence: 0.98,
    references: [subIntent],
    suggestOnline: false,
    calcResult: { scriptName: subIntent, output: run.result },
  };
}

function known(question: string): OfflineAnswer | undefined {
  const snippet = snippetByPattern(question);
  if (!snippet || snippet.confidence < 0.7) return undefined;
  const { id, answer, confidence } = snippet;
  return {
    text: answer,
    source: 'knowledge',
    confidence,
    references: [id],
    suggestOnline: confidence < 0.9,
  };
}

function similar(question: string): OfflineAnswer | undefined {
  const found = snippetBySimilarity(question);
  if (!found) return undefined;
  const confidence = Math.min(0.88, found.snippet.confidence * found.similarity * 2);
  return {
    text: found.snippet.answer,
    source: 'knowledge',
    confidence,
    references: [found.snippet.id],
    suggestOnline: confidence < 0.7,
  };
}

const fixed = (text: string): OfflineAnswer => ({
  text,
  source: 'pattern',
  confidence: 0.95,
  references: [],
  suggestOnline: false,
});

const certain = (question: string): OfflineAnswer | undefined =>
  calculated(classifyIntent(question), question) ?? known(question);

/** Answers by rules alone: from a calculator, from prepared knowledge, or by saying what is missing. */
export function generateOfflineAnswer(text: string): OfflineAnswer {
  const question = beginningOf(text);
  const howTo = calcCommandReply(question);
  if (howTo) return fixed(howTo);

  const meta = metaIntent(question);
  if (meta) {
    // Who greets and asks in one sentence gets an answer to the question.
    const asked = meta.rest && certain(meta.rest);
    if (asked) return asked;
    return fixed(META_REPLIES[meta.intent]);
  }

  const answer = certain(question) ?? similar(question);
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
