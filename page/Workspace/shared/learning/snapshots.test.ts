/*
 * Follows a configuration snapshot from the service's answer to its saved text in the database,
 * back into memory and on to the feedback, screen and cache stores. The bridge is a stub: a map
 * holds the saved snapshots, an array collects the planted cache entries. Both are emptied before
 * a test, and the sync and cache stores are reset with them. Pulling, loading and applying are
 * separate calls, made in that order by the first test. Pruning of the cache index is checked by
 * itself at the end.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { CacheEntryInput, CacheEntryRow } from '#bridge/storage.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { stubService } from '#page/testing/stub-service.ts';
import { useAdaptiveUIStore } from './adaptive-store.ts';
import { ConfigSnapshotStore, type ConfigSnapshot } from './config-snapshot.ts';
import { useLocalFeedbackStore } from './feedback-store.ts';
import { useSmartCacheStore } from './smart-cache.ts';

/**
 * The warm-up entries stand with the lowest priority first, so planting `often` before `rare`
 * proves that they were sorted.
 */
const snapshot: ConfigSnapshot = {
  solution_id: 'law-firm',
  version: 7,
  expert_rankings: { legal: { score: 0.5, confidence: 1, sample_count: 40 } },
  cache_warmup: [
    { key: 'rare', priority: 0.1, ttl_hours: 1 },
    { key: 'known', priority: 0.5, ttl_hours: 1 },
    { key: 'often', priority: 0.9, ttl_hours: 24, workflow_id: 'review' },
  ],
  ui_hints: { tabOrder: ['cases'], defaultExpert: 1 },
};

/**
 * Solution id → the JSON text saved for it.
 */
const rows = new Map<string, string>();
const planted: CacheEntryInput[] = [];
const sync = () => ConfigSnapshotStore.getState();
const serviceSays = (status: number, body: unknown) =>
  stubService({ '*': Response.json(body, { status }) });

beforeEach(() => {
  rows.clear();
  planted.length = 0;
  // With `true` the state is replaced, not merged, so no field set by an earlier test stays
  // behind.
  ConfigSnapshotStore.setState(ConfigSnapshotStore.getInitialState(), true);
  useSmartCacheStore.setState(useSmartCacheStore.getInitialState(), true);
  stubBridge({
    db: {
      snapshot: {
        version: async () => (rows.size > 0 ? 7 : 0),
        save: async (id: string, _version: number, json: string) => void rows.set(id, json),
        latest: async (id: string) =>
          rows.has(id)
            ? {
                solution_id: id,
                version: 7,
                snapshot_json: rows.get(id)!,
                applied_at: '2026-12-26 08:00:00',
              }
            : null,
      },
      cache: {
        get: async (key: string) =>
          key === 'known' ? ({ cache_key: key } as CacheEntryRow) : null,
        set: async (entry: CacheEntryInput) => void planted.push(entry),
        prune: async () => 0,
      },
    },
  });
});

test('a new snapshot is stored and reaches the stores; another solution is left alone', async () => {
  // Fields outside `ConfigSnapshot` have to survive in the saved text as well.
  const sent = { ...snapshot, status: 'updated', issued_by: { team: '模型组' } };
  serviceSays(200, sent);
  expect(await sync().pullSnapshot('law-firm')).toBe(true);
  expect(JSON.parse(rows.get('law-firm')!)).toEqual(sent);
  // Forgets the pulled snapshot, so what is applied below has to come from the saved row.
  ConfigSnapshotStore.setState(ConfigSnapshotStore.getInitialState(), true);

  await sync().loadCachedSnapshot('law-firm');
  sync().applySnapshot('smb-operations');
  expect(useLocalFeedbackStore.getState().getLocalRanking('smb-operations')).toEqual([]);
  sync().applySnapshot('law-firm');
  expect(useLocalFeedbackStore.getState().getBoostFactor('law-firm', 'legal')).toBeCloseTo(1.15);
  expect(useAdaptiveUIStore.getState()).toMatchObject({ tabOrder: ['cases'], defaultExpert: 1 });

  // The most wanted first; what is cached already stays as it is.
  await vi.waitFor(() => expect(planted.map((entry) => entry.cacheKey)).toEqual(['often', 'rare']));
  expect(JSON.parse(planted[0]!.contentJson)).toEqual({ _warmup: true, workflow_id: 'review' });
  // `known` is listed though it wasn't planted: an entry that is cached already still counts as
  // used.
  expect(Object.keys(useSmartCacheStore.getState().index)).toEqual(['often', 'known', 'rare']);
});

test.each([
  ['nothing new', 200, { status: 'up_to_date', version: 7 }, { lastVersion: 7, lastError: null }],
  ['a refusal', 503, {}, { lastVersion: 0, lastError: 'HTTP 503' }],
])('%s stores no snapshot', async (_, status, body, expected) => {
  serviceSays(status, body);
  expect(await sync().pullSnapshot('law-firm')).toBe(false);
  expect(rows.size).toBe(0);
  expect(sync()).toMatchObject({ ...expected, syncInProgress: false, currentSnapshot: null });
});

test('pruning drops what was used longest ago', async () => {
  // The higher the number, the longer ago the use: k0 has time 1000, k502 has 498. Pruning 503
  // entries to 500 drops the three lowest times, 498 to 500, which are k502, k501 and k500; k499
  // with 501 just stays.
  const keys = Array.from({ length: 503 }, (_, age) => [`k${age}`, 1000 - age] as const);
  useSmartCacheStore.setState({ index: Object.fromEntries(keys) });
  await useSmartCacheStore.getState().prune(500);
  const { index } = useSmartCacheStore.getState();
  expect(Object.keys(index)).toHaveLength(500);
  expect(index).not.toHaveProperty('k500');
  expect(index).toHaveProperty('k499');
});
