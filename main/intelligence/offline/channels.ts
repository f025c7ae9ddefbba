import { intelligenceRows } from '#bridge/intelligence.ts';
import { getAvailableCalcs } from '../../calc/engine.ts';
import { registerChannels } from '../../platform/register.ts';
import { checkedText } from '../../support/values/checked.ts';
import { PageLink } from '../../support/page-link.ts';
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

/** Only for its setter: answers are asked for, none comes unasked. */
export const { set: setInferenceMainWindow } = new PageLink();

/** The first question makes the answerer ready. */
const whenReady =
  <Answer>(answer: (text: string) => Answer) =>
  (text: string): Answer => {
    initLocalInference();
    return answer(checkedText(text, '问题'));
  };

export const setupLocalInferenceIPC = () =>
  registerChannels(questions, {
    'inference:classify': whenReady(classifyIntent),
    'inference:answer': whenReady(generateOfflineAnswer),
    'inference:analyze': whenReady(analyzeText),
    'inference:status': () => ({
      available: true,
      snippetCount: BUILTIN_SNIPPETS.length + getCachedSnippets().length,
      calcEngines: getAvailableCalcs(),
      version: '1.0.0',
    }),
  });

export const setupKnowledgeCacheIPC = () =>
  registerChannels(
    { persistSnippet },
    {
      'inference:persistSnippet': (request) => {
        persistKnowledgeSnippet(request);
        return { success: true };
      },
    },
  );
