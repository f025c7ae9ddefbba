/*
 * Reads the trade proposals with their statistics and sends back the decision on one. Answers pass
 * through the schemas, from which the types are inferred. A review is held as it was typed, in
 * percent; faultOf has to pass it before submitReviewDecision turns the levels into signed
 * fractions and picks the body that fits the decision.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestOk } from '#page/service/requests/request.ts';
import {
  anything,
  list,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';
import { roundTo } from '#page/ui/format/index.ts';
import { INVEST_API_BASE, investJson } from '../client/client.ts';

/**
 * A number that may be missing; it is then undefined, which the views show as a dash or replace.
 */
const figure = optional(number);

/** Levels are fractions: a stop-loss negative, a take-profit positive. */
const proposal = record({
  id: text,
  ticker: text,
  status: text,
  ai_action: text,
  ai_stop_loss_pct: figure,
  ai_take_profit_pct: figure,
  ai_confidence: figure,
  ai_tier: text,
  ai_thesis: text,
  ai_reasoning: optional(anything),
  final_stop_loss_pct: figure,
  final_take_profit_pct: figure,
  human_annotation: text,
  created_at: text,
  reviewed_at: text,
});

const proposalStats = record({
  pending: figure,
  approved: figure,
  adjusted: figure,
  rejected: figure,
  approval_rate: figure,
  adjustment_rate: number,
  rejection_rate: number,
});

export type TradeProposal = Infer<typeof proposal>;
export type ProposalStats = Infer<typeof proposalStats>;

export const PROPOSALS_KEY = ['invest', 'proposals'];

/** The statistics are of all proposals, whatever the filter. */
export const proposalsQuery = (status: string) =>
  queryOptions({
    queryKey: [...PROPOSALS_KEY, status],
    // Both requests share the signal, so cancelling the query cancels the two together. If one
    // fails the whole query fails, and a list never arrives without its statistics.
    queryFn: async ({ signal }) => {
      const [proposals, stats] = await Promise.all([
        investJson('/hitl/proposals', list(proposal, 'proposals'), { query: { status }, signal }),
        investJson('/hitl/stats', proposalStats, { signal }),
      ]);
      return { proposals, stats };
    },
  });

/** Levels as they are typed: in percent, with any sign. */
export interface Review {
  decision: 'approve' | 'adjust' | 'reject';
  stopLoss: NumberValue;
  takeProfit: NumberValue;
  note: string;
}

/** Why a review can't be sent; else ''. */
export function faultOf({ decision, stopLoss, takeProfit, note }: Review): string {
  if (decision === 'reject' && !note.trim()) return '否决时必须填写理由';
  // Levels count for an adjustment alone. A cleared field is a fault, but a typed 0 is not.
  return decision === 'adjust' && (stopLoss === '' || takeProfit === '')
    ? '调整时必须填写止损和止盈'
    : '';
}

/**
 * Drops the sign and leaves percent: 7 gives 0.07, and -120 gives 1.2. The rounding removes what
 * floating-point division leaves behind.
 */
const fraction = (percent: NumberValue) => roundTo(Math.abs(Number(percent)) / 100, 8);

export function submitReviewDecision(id: string, { decision, stopLoss, takeProfit, note }: Review) {
  const annotation = note || null;
  // An approval carries no levels, even if the fields were changed before the decision was.
  const bodies = {
    approve: { annotation },
    adjust: {
      stop_loss_pct: -fraction(stopLoss),
      take_profit_pct: fraction(takeProfit),
      annotation,
    },
    reject: { reason: note },
  };
  return requestOk(INVEST_API_BASE + path`/hitl/proposals/${id}/${decision}`, {
    body: bodies[decision],
  });
}
