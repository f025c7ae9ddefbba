/*
 * Puts the offline answerer's functions behind one module that can be imported on demand.
 * Classifying, answering and analysing initialise it first, while persisting and the status don't.
 */
import { getAvailableCalcs } from '../../calc/engine.ts';
import { analyzeText } from './analysis/analyze.ts';
import { generateOfflineAnswer } from './answer.ts';
import { classifyIntent } from './classify.ts';
import {
  getCachedSnippets,
  initLocalInference,
  persistKnowledgeSnippet,
} from './knowledge/store.ts';
import { BUILTIN_SNIPPETS } from './knowledge/snippets.ts';

/** The first question makes the answerer ready. */
const whenReady =
  <Args extends unknown[], Answer>(answer: (...args: Args) => Answer) =>
  (...args: Args): Answer => {
    // Runs before every call, as nothing here remembers an earlier one.
    initLocalInference();
    return answer(...args);
  };

export const classify = whenReady(classifyIntent);
export const answer = whenReady(generateOfflineAnswer);
export const analyze = whenReady(analyzeText);
export const persist = persistKnowledgeSnippet;

/**
 * Asked before any question, it counts the cached snippets as they stand then.
 */
export const status = () => ({
  available: true,
  snippetCount: BUILTIN_SNIPPETS.length + getCachedSnippets().length,
  calcEngines: getAvailableCalcs(),
  version: '1.0.0',
});
