/*
 * Rates the agents of each solution by the feedback users gave, for ranking them and weighting the
 * routing. The record methods only write feedback to the back end; scores change when
 * computeScores reads the totals again, or when rankings from the service are applied. Both ways
 * replace a solution's whole list, so the latest one counts. The sync at the end repeats the
 * computation for one solution at a time.
 */
import { create } from 'zustand';
import type { FeedbackStats } from '#bridge/storage.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import type { ExpertRanking, FeedbackScore } from './records.ts';
import { writeExpertFeedback } from './usage.ts';

interface LocalFeedback {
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
 * With full trust at 20 interactions, this is reached at 6.
 */
const TRUST_NEEDED = 0.3;

const bestFirst = (scores: FeedbackScore[]) => scores.toSorted((a, b) => b.score - a.score);

/**
 * A negative judgement weighs twice a positive one, a switch half. 10 positive, 1 negative and 2
 * switches out of 15 give (10 - 2 - 1) / 15, about 0.47, with a confidence of 0.75. No
 * interactions give 0 instead of a division by zero.
 */
function scoreOf(row: FeedbackStats['perAgent'][number]): FeedbackScore {
  const { agent_role: agentRole, positive, negative, switches, total } = row;
  return {
    agentRole,
    score: total > 0 ? (positive - 2 * negative - 0.5 * switches) / total : 0,
    confidence: Math.min(total / TRUSTED_FROM, 1),
    totalInteractions: total,
  };
}

/** How well each agent of a solution has answered so far. */
export const useLocalFeedbackStore = create<LocalFeedback>()((set, get) => {
  const replace = (solutionId: string, scores: FeedbackScore[]) =>
    set((state) => ({ scores: { ...state.scores, [solutionId]: bestFirst(scores) } }));

  return {
    scores: {},

    computeScores: async (solutionId) => {
      const stats = await askBackEnd((bridge) => bridge.db.feedback.stats(solutionId));
      // Without an answer the earlier scores stay.
      if (!stats?.perAgent) return;
      replace(solutionId, stats.perAgent.filter((row) => row.agent_role).map(scoreOf));
    },

    // A switch counts against the agent that was left, hence fromRole as the agent judged.
    recordSwitch: (solutionId, fromRole, toRole, queryText) =>
      writeExpertFeedback({
        solutionId,
        feedbackType: 'switch',
        agentRole: fromRole,
        fromAgent: fromRole,
        toAgent: toRole,
        queryText,
      }),
    recordTimeout: (solutionId, agentRole, responseTimeMs) =>
      writeExpertFeedback({ solutionId, feedbackType: 'timeout', agentRole, responseTimeMs }),
    recordPositive: (solutionId, agentRole, queryText) =>
      writeExpertFeedback({ solutionId, feedbackType: 'positive', agentRole, queryText }),
    recordNegative: (solutionId, agentRole, queryText) =>
      writeExpertFeedback({ solutionId, feedbackType: 'negative', agentRole, queryText }),

    getLocalRanking: (solutionId) => get().scores[solutionId] ?? [],
    // A score of 0.47 gives a factor of about 1.14, a negative score one below 1. Unknown agents
    // and those with too little confidence get 1, which changes nothing.
    getBoostFactor: (solutionId, role) => {
      const known = get().scores[solutionId]?.find((score) => score.agentRole === role);
      return known && known.confidence >= TRUST_NEEDED ? 1 + 0.3 * known.score : 1;
    },
    // Holds only until computeScores next gets statistics for this solution.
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
 * One timer for the whole module: starting a sync ends the one before.
 */
let timer: ReturnType<typeof setInterval> | undefined;

/** Keeps the scores of the open solution fresh until the returned function is called. */
export function startFeedbackSync(solutionId: string): () => void {
  clearInterval(timer);
  // The first computation comes after a full interval; whoever needs scores at once calls
  // computeScores directly.
  const mine = setInterval(
    () => void useLocalFeedbackStore.getState().computeScores(solutionId),
    RECOMPUTE_MS,
  );
  timer = mine;
  // Clears its own timer, not the shared variable's, so a cleanup that runs late can't stop the
  // sync of the next solution.
  return () => clearInterval(mine);
}
