import { create } from 'zustand';
import { askBackEnd, hasZideverBridge } from '#page/service/bridge.ts';
import { ServiceError } from '#page/service/errors.ts';
import { askService } from '#page/service/request.ts';
import { useAdaptiveUIStore } from './adaptive-store.ts';
import { useLocalFeedbackStore } from './feedback-store.ts';
import type { ExpertRanking, UiHints } from './records.ts';
import { useSmartCacheStore, type CacheWarmupEntry } from './smart-cache.ts';

/** What the service has learned about one solution from all its users; versions only rise. */
export interface ConfigSnapshot {
  solution_id: string;
  version: number;
  expert_rankings?: Record<string, ExpertRanking>;
  cache_warmup?: CacheWarmupEntry[];
  ui_hints?: UiHints;
}

type SnapshotAnswer =
  | (ConfigSnapshot & { status?: never })
  | { status: 'up_to_date'; version: number };

export interface ConfigSnapshots {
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

const pathOf = (solutionId: string) => `/api/v1/config-snapshot/${encodeURIComponent(solutionId)}`;

const reason = (error: unknown): string => {
  if (error instanceof ServiceError) return `HTTP ${error.status}`;
  return (error instanceof Error && error.message) || 'sync failed';
};

/** What a pull changes in the store; without `currentSnapshot` the service had nothing newer. */
async function pull(solutionId: string): Promise<Partial<ConfigSnapshots>> {
  const db = globalThis.zideverBridge?.db;
  const known = (await db?.snapshot.version(solutionId)) ?? 0;
  const answer = await askService<SnapshotAnswer>(`${pathOf(solutionId)}?since_version=${known}`);
  const synced = { lastSyncAt: new Date().toISOString(), lastVersion: answer.version };
  if (answer.status === 'up_to_date') return synced;
  await db?.snapshot.save(solutionId, answer.version, JSON.stringify(answer));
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
        const path = `${pathOf(solutionId)}/version`;
        return (await askService<{ version?: number }>(path, { timeoutMs: 5000 })).version ?? 0;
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
      if (!row?.snapshot_json) return;
      try {
        const currentSnapshot = JSON.parse(row.snapshot_json) as ConfigSnapshot;
        const { version: lastVersion } = currentSnapshot;
        set({ currentSnapshot, lastVersion, lastSyncAt: row.applied_at });
      } catch {
        // A snapshot that can't be read is as good as none.
      }
    },

    getSnapshot: () => get().currentSnapshot,
  };
});
