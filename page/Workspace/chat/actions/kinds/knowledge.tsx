/*
 * Actions around what is remembered and looked up: saving a fact, showing the memory, answering
 * offline and noting a knowledge base query. Saving is the one that changes anything, and it first
 * compares the new fact with one the user asked to remember. The others read from the bridge, or
 * in the last case just pass on what was asked, and shape the result for lines and cards.
 */
import type { FactCategory } from '#bridge/records/memory.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { oneOf } from '#page/service/requests/schema.ts';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { memoryLines } from '../results/lines.ts';
import { MemoryRecallCard, MemorySavedCard } from '../results/MemoryCards.tsx';
import { OfflineAnswerCard } from '../results/OfflineAnswerCard.tsx';
import { WaitsForPress } from './define/call.ts';
import { kind } from './define/kind.ts';
import { quoted } from './define/quoted.ts';

/** The memory takes no others. */
const categoryOf = oneOf<FactCategory>(
  ['contact', 'business', 'preference', 'parameter', 'context'],
  'custom',
);

/**
 * Empty parts are left out, so a fact without a value shows its key alone, with no colon after it.
 */
const inWords = ({ key, value }: { key: string; value: string }): string =>
  quoted([key, value].filter(Boolean).join('：'));

export const memory_save = kind({
  level: 1,
  icon: '🧠',
  name: '记住信息',
  parse({ label, params }) {
    const confidence = params.number('confidence') ?? 0.8;
    // Both ends are allowed; an absent confidence has already become 0.8.
    if (confidence < 0 || confidence > 1) throw new Error('参数 confidence 应在 0 到 1 之间');
    return {
      category: categoryOf(params.text('category')),
      key: params.text('key') || label,
      value: params.text('value') ?? '',
      confidence,
      source: 'agent_action',
    };
  },
  effects: (fact) => [{ kind: 'remember', object: inWords(fact) }],
  /**
   * What the user has asked to remember is replaced only with a yes to the old and the new. Under another category it's
   * another fact: a note on somebody isn't his telephone number.
   */
  async perform(fact, { bridge, byItself }) {
    // The stored fact can come back under another key or category than the new one, which is why
    // both are compared or reused below.
    const asked = await bridge.memory.askedFact(fact.key, fact.category);
    // Also false when nothing was found, so a new fact is then saved under its own key.
    const isSame = asked?.category === fact.category;
    // An equal value needs no question and goes straight to the save.
    if (asked && asked.value !== fact.value) {
      // When the action runs by itself nobody is there to confirm, so it stops before any write
      // and leaves the choice to a press. The wording tells replacing from keeping both.
      if (byItself)
        throw new WaitsForPress(
          `原来记住的是「${quoted(asked.value)}」，按此按钮可以${isSame ? '替换' : '一并记住'}`,
        );
      // Under a different category nothing is replaced, so !isSame settles it without opening the
      // dialog. Under the same category the dialog shows old and new, and a no ends in an error
      // with the old value kept.
      const agreed =
        !isSame ||
        (await askToConfirm({
          title: '替换已记住的信息？',
          points: [
            { what: '原来', of: inWords(asked) },
            { what: '改为', of: inWords({ key: asked.key, value: fact.value }) },
          ],
          action: '替换',
        }));
      if (!agreed) throw new Error('已保留原来的信息');
    }
    // A replacement is written under the stored key, so that it lands on the existing fact instead
    // of adding a second one beside it.
    return {
      saved: true,
      fact: await bridge.memory.upsertFact(isSame ? { ...fact, key: asked.key } : fact),
    };
  },
  lines: ({ fact }) => [`${fact.key}: ${fact.value}`],
  card: ({ saved, fact }) => <MemorySavedCard fact={fact} saved={saved} />,
});

export const memory_recall = kind({
  level: 0,
  icon: '💭',
  name: '查看记忆',
  parse: ({ params }) => params.text('solutionId'),
  effects: () => [{ kind: 'read', object: '查看记忆', source: '用户记忆' }],
  perform: async (solutionId, { bridge }) => ({
    recalled: true,
    summary: await bridge.memory.getSummary(solutionId),
  }),
  lines: ({ summary }) => memoryLines(summary),
  card: ({ summary }) => <MemoryRecallCard summary={summary} />,
});

export const offline_hint = kind({
  level: 0,
  icon: '📡',
  name: '离线回答',
  parse: ({ params }) => params.text('query') ?? '',
  effects: (query) => [{ kind: 'read', object: `离线回答 ${quoted(query)}`.trim() }],
  // The store is read at the moment of the press, so the answer goes by the solution that is
  // current then; a null id is passed as undefined.
  perform: async (query, { bridge }) => ({
    offline: true,
    ...(await bridge.inference.answer(query, useSolutionStore.getState().solutionId ?? undefined)),
  }),
  lines: ({ text, references }) => [
    text,
    ...(references.length > 0 ? [`参考：${references.join(', ')}`] : []),
  ],
  card: (answer) => <OfflineAnswerCard answer={answer} />,
});

export const kb_query = kind({
  level: 0,
  icon: '📚',
  name: '查询知识库',
  parse: ({ params }) => ({ domain: params.text('domain'), query: params.text('query') }),
  effects: ({ query = '' }) => [{ kind: 'read', object: `查询知识库 ${quoted(query)}`.trim() }],
  /** The service has done the search; there is nothing left to do here. */
  perform: (asked) => ({ queried: true, ...asked }),
  lines: ({ query = '' }) => [`查询：${query}`],
  card: undefined,
});
