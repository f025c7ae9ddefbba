import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { runCalc } from '../../calc/engine.ts';
import { simplified } from '../../support/values/simplified.ts';
import { rememberedFrom } from '../user-memory/remembered.ts';
import { readQuestion, type Calculation } from './calculation/read-question.ts';
import { formatCalcResult } from './calculation/result-text.ts';
import { beginningOf, classifyIntent, metaIntent } from './classify.ts';
import { snippetByPattern, snippetBySimilarity } from './knowledge/store.ts';
import {
  calcCommandReply,
  calculationReply,
  FALLBACK,
  guidance,
  isUnclearCalculation,
  META_REPLIES,
  missingReply,
  rememberedReply,
} from './replies.ts';

function calculated(calculation: Calculation): OfflineAnswer | undefined {
  const { name, args } = calculation;
  const run = args && runCalc(name, args);
  if (!run?.success) return undefined;
  return {
    text: formatCalcResult(name, run.result),
    source: 'calc',
    confidence: 0.98,
    references: [name],
    suggestOnline: false,
    calcResult: { scriptName: name, output: run.result },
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

/** Whoever gives figures wants one: then what is missing is asked for, before any general answer. */
function certain(question: string): OfflineAnswer | undefined {
  const calculation = readQuestion(question);
  if (!calculation) return known(question);
  return calculated(calculation) ?? fixed(missingReply(calculation));
}

/** Whoever only tells something, or asks to remember it, wants to know whether it was kept. */
function remembered(question: string): OfflineAnswer | undefined {
  const { facts, rest, asked } = rememberedFrom(question);
  if (facts.length === 0 || (rest && !asked)) return undefined;
  const more = rest && certain(rest);
  if (more) return { ...more, text: `${rememberedReply(facts)}\n\n${more.text}` };
  return { ...fixed(rememberedReply(facts, rest !== '')), source: 'memory' };
}

/** Answers by rules alone: from a calculator, from prepared knowledge, or by saying what is missing. */
export function generateOfflineAnswer(text: string): OfflineAnswer {
  const question = beginningOf(text);
  const howTo = calcCommandReply(question);
  if (howTo) return fixed(howTo);

  const meta = metaIntent(simplified(question));
  if (meta) {
    // Who greets and asks in one sentence gets an answer to the question.
    const asked = meta.rest && (remembered(meta.rest) ?? certain(meta.rest));
    if (asked) return asked;
    return fixed(META_REPLIES[meta.intent]);
  }

  const answer = remembered(question) ?? certain(question) ?? similar(question);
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
  const hint = calculationReply(question);
  if (hint) return { ...fixed(hint), suggestOnline: true };
  return {
    text: FALLBACK,
    source: 'fallback',
    confidence: 0.1,
    references: [],
    suggestOnline: true,
  };
}
