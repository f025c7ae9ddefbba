import type { FactCategory } from '#bridge/records/memory.ts';
import { oneOf } from '#page/service/requests/schema.ts';
import type { ActionCall } from './call.ts';

/** The memory takes no others. */
const categoryOf = oneOf<FactCategory>(
  ['contact', 'business', 'preference', 'parameter', 'context'],
  'custom',
);

export async function saveFact({ bridge, label, params }: ActionCall) {
  const confidence = params.number('confidence') ?? 0.8;
  if (confidence < 0 || confidence > 1) throw new Error('参数 confidence 应在 0 到 1 之间');
  const fact = await bridge.memory.upsertFact({
    category: categoryOf(params.text('category')),
    key: params.text('key') || label,
    value: params.text('value') ?? '',
    confidence,
    source: 'agent_action',
  });
  return { saved: true, fact };
}

export const recallMemory = async ({ bridge, params }: ActionCall) => ({
  recalled: true,
  summary: await bridge.memory.getSummary(params.text('solutionId')),
});

export const answerOffline = async ({ bridge, params }: ActionCall) => ({
  offline: true,
  ...(await bridge.inference.answer(params.text('query') ?? '')),
});

/** The service has done the search; there is nothing left to do here. */
export const noteKnowledgeQuery = ({ params }: ActionCall) => ({
  queried: true,
  domain: params.text('domain'),
  query: params.text('query'),
});
