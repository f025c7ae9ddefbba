import { roundTo } from '#page/ui/format/index.ts';
import {
  fetchAgentCostAttribution,
  fetchAgentCostTrend,
  type CostBreakdownRow,
  type CostChoice,
  type CostTrendPoint,
} from './api.ts';

const TREND_DAYS = 7;

export interface CostSummary {
  totalCostYuan: number;
  totalTokens: number;
  totalCalls: number;
  /** Costliest first. The percentage is a share of the services' own totals, not of these rows. */
  mergedBreakdown: (CostBreakdownRow & { percentage: number })[];
  /** Oldest first. */
  trend: CostTrendPoint[];
  /** So many of the services asked gave no totals. */
  missing: number;
  /** Nothing of it was really spent. */
  isDemo: boolean;
}

/** Rows of one key become one whose figures are their sums; keys stay in the order in which they were met. */
function merge<Row extends Record<string, string | number>>(rows: Row[], key: keyof Row): Row[] {
  const merged = new Map<unknown, Row>();
  for (const row of rows) {
    const known = merged.get(row[key]);
    const sums = Object.entries(row).map(([name, value]) => [
      name,
      typeof value === 'number' ? value + Number(known?.[name] ?? 0) : value,
    ]);
    merged.set(row[key], Object.fromEntries(sums) as Row);
  }
  return [...merged.values()];
}

/** What did come. Where nothing came, the first reason is thrown: no answers add up to 0 only on paper. */
async function answered<Answer>(requests: Promise<Answer>[]): Promise<Answer[]> {
  const outcomes = await Promise.allSettled(requests);
  const answers = outcomes.flatMap((outcome) =>
    outcome.status === 'fulfilled' ? [outcome.value] : [],
  );
  if (answers.length === 0 && requests.length > 0) await requests[0];
  return answers;
}

/** Each agent service keeps its own bill and is asked once; one that fails adds nothing. */
export async function loadCostSummary(
  agents: readonly { baseUrl: string }[],
  choice: CostChoice,
  signal: AbortSignal,
): Promise<CostSummary> {
  const services = [...new Set(agents.map(({ baseUrl }) => baseUrl))];
  const [bills, trends] = await Promise.all([
    answered(services.map((service) => fetchAgentCostAttribution(service, choice, signal))),
    answered(services.map((service) => fetchAgentCostTrend(service, TREND_DAYS, signal))).catch(
      () => [],
    ),
  ]);
  const total = (name: 'total_cost_yuan' | 'total_tokens' | 'total_calls') =>
    bills.reduce((sum, bill) => sum + bill[name], 0);
  const cost = total('total_cost_yuan');
  const rows = bills.flatMap(({ breakdown }) => breakdown);
  return {
    totalCostYuan: roundTo(cost, 4),
    totalTokens: total('total_tokens'),
    totalCalls: total('total_calls'),
    mergedBreakdown: merge(rows, 'dimension')
      .map((row) => ({
        ...row,
        cost_yuan: roundTo(row.cost_yuan, 4),
        percentage: cost > 0 ? roundTo((100 * row.cost_yuan) / cost, 1) : 0,
      }))
      .toSorted((a, b) => b.cost_yuan - a.cost_yuan),
    trend: merge(trends.flat(), 'date').toSorted((a, b) => a.date.localeCompare(b.date)),
    missing: services.length - bills.length,
    isDemo: bills.some((bill) => bill.is_demo),
  };
}
