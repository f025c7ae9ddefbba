/*
 * Registers the IPC handlers that pass questions to the offline engine, and separately the one
 * that stores a snippet. Each handler imports the engine when it is called, so registration itself
 * loads none of it.
 */
import { intelligenceRows } from '#bridge/intelligence.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { mainPage } from '../../support/page-link.ts';
import { anything, isText, listOf, optional, withMessage } from '../../support/values/checked.ts';

/**
 * The two setups below split the rows between them, so that no channel is registered by both.
 */
const { persistSnippet, ...questions } = intelligenceRows.inference;

export const setInferenceMainWindow = mainPage.set;

const isQuestion = withMessage(isText, '问题格式不正确');

/** All that it knows would hold up the start. */
const engine = () => import('./engine.ts');

export const setupLocalInferenceIPC = () =>
  registerChannels(questions, {
    'inference:classify': withArgs([isQuestion], async (text) => (await engine()).classify(text)),
    'inference:answer': withArgs(
      [isQuestion, optional(isText), optional(listOf(isText))],
      async (text, solutionId, earlier = []) =>
        (await engine()).answer(text, { earlier, solutionId }),
    ),
    'inference:analyze': withArgs([isQuestion], async (text) => (await engine()).analyze(text)),
    'inference:status': noArgs(async () => (await engine()).status()),
  });

export const setupKnowledgeCacheIPC = () =>
  registerChannels(
    { persistSnippet },
    {
      'inference:persistSnippet': withArgs([anything], async (request) => {
        // What persisting returns is dropped: the caller is told of success unless something
        // throws.
        (await engine()).persist(request);
        return { success: true };
      }),
    },
  );
