/*
 * Keeps a score for each agent of a solution and turns it into a factor for the routing. Feedback
 * is written to the local database and doesn't touch the scores; they change when computeScores
 * reads the totals back, or when rankings of the service are applied. Both ways replace the whole
 * list of that solution, so the later one wins. A timer repeats the computation for one solution
 * at a time.
 */
import { create } from 'zustand';
import type { ExpertRanking, FeedbackScore, FeedbackStats } from './records.ts';
import { writeExpertFeedback } from './usage.ts';

export interface LocalFeedback {
  /** Solution id → its agents, best first. */
  scores: Record<string, FeedbackScore[]>;

  computeScores: (solutionId: string) => Promise<void>;
  recordSwitch: (
    solutionId: string,
    fromRole: string,
    toRole: string,
    queryText: string,
  ) => Promise<void>;
  recordTimeout: (solutionId: string, role: string, responseTimeMs: number) => Promise<void>;
  recordPositive: (solutionId: string, role: string, queryText: string) => Promise<void>;
  recordNegative: (solutionId: string, role: string, queryText: string) => Promise<void>;
  getLocalRanking: (solutionId: string) => FeedbackScore[];
  /** What an agent's points in the routing are multiplied with. */
  getBoostFactor: (solutionId: string, role: string) => number;
  applyCloudRankings: (solutionId: string, rankings: Record<string, ExpertRanking>) => void;
}

const RECOMPUTE_MS = 300_000;
/** So many judgements make a score fully trusted. */
const TRUSTED_FROM = 20;
/**
 * For scores counted here this means 6 judgements, as 6 / 20 = 0.3.
 */
const TRUST_NEEDED = 0.3;

const bestFirst = (scores: FeedbackScore[]) => scores.toSorted((a, b) => b.score - a.score);

/**
 * A negative judgement weighs twice a positive one, a switch away half of one. Timeouts count only
 * in the total and so pull the score towards 0. With 12 positive, 2 negative and 2 switches in a
 * total of 20, the score is (12 - 4 - 1) / 20 = 0.35 and the confidence 1. No interactions give 0
 * for both.
 */
function scoreOf(row: NonNullable<FeedbackStats['perAgent']>[number]): FeedbackScore {
  const { positive = 0, negative = 0, switches = 0, total = 0 } = row;
  return {
    agentRole: row.agent_role,
    score: total > 0 ? (positive - 2 * negative - 0.5 * switches) / total : 0,
    confidence: Math.min(total / TRUSTED_FROM, 1),
    totalInteractions: total,
  };
}

/** How well each agent of a solution has answered so far. */
export const useLocalFeedbackStore = create<LocalFeedback>()((set, get) => {
  // Sorts a copy and leaves the lists of other solutions untouched.
  const replace = (solutionId: string, scores: FeedbackScore[]) =>
    set((state) => ({ scores: { ...state.scores, [solutionId]: bestFirst(scores) } }));

  return {
    scores: {},

    computeScores: async (solutionId) => {
      try {
        const stats = (await globalThis.zideverBridge?.db.feedback.stats(solutionId)) as
          | FeedbackStats
          | undefined;
        // Without a bridge, or with a database that isn't open, there is no list, and the scores
        // stay as they were.
        if (!Array.isArray(stats?.perAgent)) return;
        replace(solutionId, stats.perAgent.filter((row) => row.agent_role).map(scoreOf));
      } catch {
        // The scores stay as they were.
      }
    },

    // The switch is booked on the agent the user left, so it lowers that one's score and not the
    // new one's.
    recordSwitch: (solutionId, fromRole, toRole, queryText) =>
      writeExpertFeedback(solutionId, 'switch', fromRole, queryText, fromRole, toRole),
    recordTimeout: (solutionId, role, responseTimeMs) =>
      writeExpertFeedback(
        solutionId,
        'timeout',
        role,
        undefined,
        undefined,
        undefined,
        responseTimeMs,
      ),
    recordPositive: (solutionId, role, queryText) =>
      writeExpertFeedback(solutionId, 'positive', role, queryText),
    recordNegative: (solutionId, role, queryText) =>
      writeExpertFeedback(solutionId, 'negative', role, queryText),

    getLocalRanking: (solutionId) => get().scores[solutionId] ?? [],
    getBoostFactor: (solutionId, role) => {
      const known = get().scores[solutionId]?.find((score) => score.agentRole === role);
      // An unknown agent, or one judged too rarely, gets the neutral factor 1. A score of 0.35
      // gives 1 + 0.3 × 0.35 = 1.105, and a negative score pushes the factor below 1.
      return known && known.confidence >= TRUST_NEEDED ? 1 + 0.3 * known.score : 1;
    },
    applyCloudRankings: (solutionId, rankings) =>
      replace(
        solutionId,
        Object.entries(rankings).map(([agentRole, ranking]) => ({
          agentRole,
          score: ranking.score,
          confidence: ranking.confidence,
          totalInteractions: ranking.sample_count,
        })),
      ),
  };
});

/**
 * Shared by all callers, so that at most one solution is recomputed at a time.
 */
let timer: ReturnType<typeof setInterval> | undefined;

/** Keeps the scores of the open solution fresh until the returned function is called. */
export function startFeedbackSync(solutionId: string): () => void {
  // Stops the timer of the solution opened before. The new one first fires after five minutes, so
  // scores wanted at once need a call of computeScores.
  clearInterval(timer);
  const mine = setInterval(
    () => void useLocalFeedbackStore.getState().computeScores(solutionId),
    RECOMPUTE_MS,
  );
  timer = mine;
  // Clears its own timer and not the shared one, so a late call for an earlier solution can't stop
  // the sync of the current one.
  return () => clearInterval(mine);
}
