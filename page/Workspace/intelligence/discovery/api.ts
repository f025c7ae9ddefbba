import type { DetectedPattern, PatternStatus } from '#bridge/records/behavior.ts';
import '#bridge/page-global.ts';
import { queryOptions } from '#page/service/queries/query.ts';

// In an ordinary browser there is no back end: the lists are empty, and the buttons do nothing.

export const DISCOVERY = ['discovery'];

export const patternsQuery = queryOptions({
  queryKey: [...DISCOVERY, 'patterns'],
  queryFn: async () => (await globalThis.zideverBridge?.pattern.list()) ?? [],
});

export const usageQuery = queryOptions({
  queryKey: [...DISCOVERY, 'usage'],
  queryFn: async () => (await globalThis.zideverBridge?.observer.appSummary(7)) ?? [],
});

export const observingQuery = queryOptions({
  queryKey: [...DISCOVERY, 'observing'],
  queryFn: async () => (await globalThis.zideverBridge?.observer.enabled()) ?? true,
});

export const analyzeNow = async () => globalThis.zideverBridge?.pattern.analyze();

export const setObserving = async (on: boolean) =>
  globalThis.zideverBridge?.observer.setEnabled(on);

const CALLS = { accepted: 'accept', dismissed: 'dismiss', automated: 'automate' } as const;

export interface Decision {
  pattern: DetectedPattern;
  status: Exclude<PatternStatus, 'new'>;
}

export async function decide({ pattern, status }: Decision): Promise<void> {
  const answer = await globalThis.zideverBridge?.pattern[CALLS[status]](pattern.id);
  if (!answer?.success) throw new Error('未能保存您的选择，请稍后重试');
}
