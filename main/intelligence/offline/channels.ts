import { intelligenceRows } from '#bridge/intelligence.ts';
import { getAvailableCalcs } from '../../calc/engine.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isText, listOf, optional, withMessage } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';
import { analyzeText } from './analysis/analyze.ts';
import { generateOfflineAnswer } from './answer.ts';
import { classifyIntent } from './classify.ts';
import {
  getCachedSnippets,
  initLocalInference,
  persistKnowledgeSnippet,
} from './knowledge/store.ts';
import { BUILTIN_SNIPPETS } from './knowledge/snippets.ts';

const { persistSnippet, ...questions } = intelligenceRows.inference;

export const setInferenceMainWindow = mainPage.set;

const isQuestion = withMessage(isText, '问题格式不正确');

/** The first question makes the answerer ready. */
const whenReady =
  <Args extends unknown[], Answer>(answer: (...args: Args) => Answer) =>
  (...args: Args): Answer => {
    initLocalInference();
    return answer(...args);
  };

export const setupLocalInferenceIPC = () =>
  registerChannels(questions, {
    'inference:classify': withArgs([isQuestion], whenReady(classifyIntent)),
    'inference:answer': withArgs(
      [isQuestion, anything, optional(listOf(isText))],
      whenReady((text, _solutionId, earlier) => generateOfflineAnswer(text, earlier ?? [])),
    ),
    'inference:analyze': withArgs([isQuestion], whenReady(analyzeText)),
    'inference:status': noArgs(() => ({
      available: true,
      snippetCount: BUILTIN_SNIPPETS.length + getCachedSnippets().length,
      calcEngines: getAvailableCalcs(),
      version: '1.0.0',
    })),
  });

export const setupKnowledgeCacheIPC = () =>
  registerChannels(
    { persistSnippet },
    {
      'inference:persistSnippet': withArgs([anything], (request) => {
        persistKnowledgeSnippet(request);
        return { success: true };
      }),
    },
  );
