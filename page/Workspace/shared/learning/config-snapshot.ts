import { create } from 'zustand';
import { askBackEnd, hasZideverBridge } from '#page/service/bridge.ts';
import { errorStatusOf } from '#page/service/errors.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import {
  anything,
  dictionary,
  isRecord,
  list,
  member,
  number,
  optional,
  parseJson,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';
import { useAdaptiveUIStore } from './adaptive-store.ts';
import { useLocalFeedbackStore } from './feedback-store.ts';
import { useSmartCacheStore } from './smart-cache.ts';

const configSnapshot = record({
  /** "up_to_date" when the answer holds nothing but the version. */
  status: optional(text),
  solution_id: text,
  version: number,
  expert_rankings: optional(
    dictionary(record({ score: number, confidence: number, sample_count: number })),
  ),
  cache_warmup: optional(
    list(record({ key: text, priority: number, ttl_hours: number, workflow_id: optional(text) })),
  ),
  ui_hints: optional(record({ tabOrder: optional(list(text)), defaultExpert: optional(number) })),
});

/** What the service has learned about one solution from all its users; versions only rise. */
export type ConfigSnapshot = Infer<typeof configSnapshot>;

interface ConfigSnapshots {
  lastSyncAt: string | null;
  lastVersion: number;
  syncInProgress: boolean;
  lastError: string | null;
  /** One at a time, whatever solution it belongs to. */
  currentSnapshot: ConfigSnapshot | null;

  checkVersion: (solutionId: string) => Promise<number>;
  /** True when the service had a newer snapshot, which is now stored and current. */
  pullSnapshot: (solutionId: string) => Promise<boolean>;
  /** Hands the current snapshot, when it is this solution's, to the stores that use its parts. */
  applySnapshot: (solutionId: string) => void;
  loadCachedSnapshot: (solutionId: string) => Promise<void>;
  getSnapshot: () => ConfigSnapshot | null;
}

const pathOf = (solutionId: string) => path`/api/v1/config-snapshot/${solutionId}`;

const reason = (error: unknown): string => {
  const status = errorStatusOf(error);
  if (status) return `HTTP ${status}`;
  return (error instanceof Error && error.message) || 'sync failed';
};

/** What a pull changes in the store; without `currentSnapshot` the service had nothing newer. */
async function pull(solutionId: string): Promise<Partial<ConfigSnapshots>> {
  const db = globalThis.zideverBridge?.db;
  const known = (await db?.snapshot.version(solutionId)) ?? 0;
  const given = await requestJson(pathOf(solutionId), anything, {
    query: { since_version: known },
    timeoutMs: 15_000,
  });
  const answer = configSnapshot(given);
  const synced = { lastSyncAt: new Date().toISOString(), lastVersion: answer.version };
  if (answer.status === 'up_to_date') return synced;
  if (!answer.solution_id) throw new Error('sync failed');
  await db?.snapshot.save(solutionId, answer.version, JSON.stringify(given));
  return { ...synced, currentSnapshot: answer };
}

/** One part that can't be used must not keep the others back. */
function eachOnItsOwn(steps: (() => void)[]): void {
  for (const step of steps) {
    try {
      step();
    } catch {
      // The service's proposal stays out; what the user's own machine learned holds.
    }
  }
}

export const ConfigSnapshotStore = create<ConfigSnapshots>()((set, get) => {
  return {
    lastSyncAt: null,
    lastVersion: 0,
    syncInProgress: false,
    lastError: null,
    currentSnapshot: null,

    checkVersion: async (solutionId) => {
      if (!hasZideverBridge()) return 0;
      try {
        const address = `${pathOf(solutionId)}/version`;
        return await requestJson(address, member(number, 'version'), { timeoutMs: 5000 });
      } catch {
        return 0;
      }
    },

    pullSnapshot: async (solutionId) => {
      if (get().syncInProgress) return false;
      set({ syncInProgress: true, lastError: null });
      try {
        const news = await pull(solutionId);
        set({ ...news, syncInProgress: false });
        return news.currentSnapshot !== undefined;
      } catch (error) {
        set({ syncInProgress: false, lastError: reason(error) });
        return false;
      }
    },

    applySnapshot: (solutionId) => {
      const snapshot = get().currentSnapshot;
      if (snapshot?.solution_id !== solutionId) return;
      const { expert_rankings: rankings, cache_warmup: warmup, ui_hints: hints } = snapshot;
      eachOnItsOwn([
        () => rankings && useLocalFeedbackStore.getState().applyCloudRankings(solutionId, rankings),
        () => void useSmartCacheStore.getState().applyCacheWarmup(solutionId, warmup),
        () => hints && useAdaptiveUIStore.getState().applyCloudHints(solutionId, hints),
      ]);
    },

    loadCachedSnapshot: async (solutionId) => {
      const row = await askBackEnd((bridge) => bridge.db.snapshot.latest(solutionId));
      const stored = parseJson(row?.snapshot_json ?? '');
      if (!row || !isRecord(stored)) return;
      const currentSnapshot = configSnapshot(stored);
      set({ currentSnapshot, lastVersion: currentSnapshot.version, lastSyncAt: row.applied_at });
    },

    getSnapshot: () => get().currentSnapshot,
  };
});
