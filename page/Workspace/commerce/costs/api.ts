/*
 * Asks one agent service for its cost totals with their breakdown, and for its cost by day. Both
 * replies are read through the schemas below, from which the row types are inferred, so a field is
 * added in one place.
 */
import { requestJson } from '#page/service/requests/request.ts';
import { flag, list, number, record, text, type Infer } from '#page/service/requests/schema.ts';

const timeoutMs = 8000;

/**
 * Shared by breakdown and trend rows. The summary adds up whatever is numeric when it merges rows,
 * so a rate or an average put here would be summed too.
 */
const spent = { call_count: number, total_tokens: number, cost_yuan: number };
const breakdownRow = record({ dimension: text, tokens_in: number, tokens_out: number, ...spent });
const trendPoint = record({ date: text, ...spent });
const attribution = record({
  total_cost_yuan: number,
  total_tokens: number,
  total_calls: number,
  breakdown: list(breakdownRow),
  is_demo: flag,
});

export type CostBreakdownRow = Infer<typeof breakdownRow>;
export type CostTrendPoint = Infer<typeof trendPoint>;

export interface CostChoice {
  period: string;
  group_by: string;
}

export const fetchAgentCostAttribution = (
  baseUrl: string,
  { period, group_by }: CostChoice,
  signal: AbortSignal,
) =>
  requestJson(`${baseUrl}/billing/cost-attribution`, attribution, {
    query: { period, group_by },
    timeoutMs,
    signal,
  });

export const fetchAgentCostTrend = (baseUrl: string, days: number, signal: AbortSignal) =>
  requestJson(`${baseUrl}/billing/cost-trend`, list(trendPoint, 'trend'), {
    query: { days },
    timeoutMs,
    signal,
  });
