import { create } from 'zustand';
import { askBackEnd } from '#page/service/bridge.ts';

/** An answer that the service expects to be asked for. */
interface CacheWarmupEntry {
  key: string;
  priority: number;
  ttl_hours: number;
  workflow_id?: string;
}

/** A piece of knowledge for the answers without the service. */
interface Snippet {
  id: string;
  patterns: string[];
  answer: string;
  category: string;
  confidence: number;
  solutionId: string;
  /** 720 unless given. */
  ttlHours?: number;
}

interface SmartCache {
  /** Cache key → when it was last used, in milliseconds. */
  index: Record<string, number>;
  /** The last list of the service, most urgent first. */
  warmupQueue: CacheWarmupEntry[];

  prune: (maxEntries: number) => Promise<void>;
  /** Plants what isn't cached yet. Such an entry marks a place; it holds no answer. */
  applyCacheWarmup: (solutionId: string, entries: CacheWarmupEntry[] | undefined) => Promise<void>;
  saveSnippet: (snippet: Snippet) => Promise<void>;
}

const HOUR_MS = 3_600_000;

/** Which answers are cached, and how lately each was of use. */
export const useSmartCacheStore = create<SmartCache>()((set, get) => {
  const touch = (key: string) => set((state) => ({ index: { ...state.index, [key]: Date.now() } }));

  return {
    index: {},
    warmupQueue: [],

    prune: async (maxEntries) => {
      const entries = Object.entries(get().index);
      const surplus = entries.length - maxEntries;
      if (surplus > 0) {
        const kept = entries.toSorted(([, a], [, b]) => a - b).slice(surplus);
        set({ index: Object.fromEntries(kept) });
      }
      await askBackEnd((bridge) => bridge.db.cache.prune(maxEntries));
    },

    applyCacheWarmup: async (solutionId, entries = []) => {
      if (entries.length === 0) return;
      const warmupQueue = entries.toSorted((a, b) => b.priority - a.priority);
      set({ warmupQueue });
      for (const entry of warmupQueue) {
        await askBackEnd(async ({ db }) => {
          if (!(await db.cache.get(entry.key))) {
            await db.cache.set({
              cacheKey: entry.key,
              solutionId,
              contentJson: JSON.stringify({ _warmup: true, workflow_id: entry.workflow_id }),
              priority: entry.priority,
              expiresAt: new Date(Date.now() + entry.ttl_hours * HOUR_MS).toISOString(),
            });
          }
          touch(entry.key);
        });
      }
    },

    saveSnippet: (snippet) =>
      askBackEnd(async ({ inference }) => {
        await inference.persistSnippet({ ...snippet, ttlHours: snippet.ttlHours ?? 720 });
        touch(`kb_snippet_${snippet.id}`);
      }),
  };
});
