import '#bridge/page-global.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestJson, requestOk } from '#page/service/requests/request.ts';
import { parseOptimizationDashboard } from '../../shared/savings-records.ts';

export const reportQuery = (solutionId: string, days: number) =>
  queryOptions({
    queryKey: ['efficiency', 'report', solutionId, days],
    queryFn: async () =>
      (await globalThis.zideverBridge?.miner.costBenefitReport(solutionId, days)) ?? null,
  });

export const dashboardQuery = (kind: string) =>
  queryOptions({
    queryKey: ['efficiency', 'dashboard', kind],
    queryFn: ({ signal }) =>
      requestJson(path`/api/${kind}/optimization/dashboard`, parseOptimizationDashboard, {
        signal,
      }),
  });

export const decideSuggestion = (kind: string, id: string, choice: 'accept' | 'dismiss') =>
  requestOk(path`/api/${kind}/optimization/suggestions/${id}/${choice}`, { method: 'POST' });
