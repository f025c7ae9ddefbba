/*
 * Shows four views of agent adaptation, filled with samples first and with live answers as they
 * arrive. The query's result is a single yes or no that decides the notice, apart from the data on
 * screen.
 */
import { useState } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { AnalysisScreen } from '../AnalysisScreen.tsx';
import { loadInsights } from './api.ts';
import { AnnealingChart, VolatilityChart, WarmupChart } from './charts.tsx';
import { PolicyTable } from './PolicyTable.tsx';
import { SAMPLE_INSIGHTS } from './samples.ts';

/** For staff: how the agents adapt, as the experiment server beside the program measures it. */
export function DeepMindInsights() {
  // Parts are replaced singly and never reset. After a failed refresh earlier answers stay, even
  // though the notice returns.
  const [{ schedules, volatility, policy, maturity }, setInsights] = useState(SAMPLE_INSIGHTS);
  const load = useQuery({
    queryKey: ['insights'],
    // Until the first load ends there is no result yet, so the notice shows then as well.
    queryFn: ({ signal }) =>
      loadInsights(signal, (part) => setInsights((shown) => ({ ...shown, ...part }))),
  });
  return (
    <AnalysisScreen
      title="实验洞察仪表盘"
      subtitle="P0-P5 + I1-I4 | 进化调度 · 博弈收敛 · 波动自适应"
      sampleNotice={!load.data && '（示例数据 — 启动 dashboard_server 获取实时数据）'}
      loading={load.isFetching}
      onRefresh={() => void load.refetch()}
    >
      <div className="grid grid-cols-[repeat(auto-fit,minmax(28rem,1fr))] gap-x-4 gap-y-6">
        <AnnealingChart schedules={schedules} />
        <VolatilityChart {...volatility} />
        <PolicyTable policy={policy} />
        <WarmupChart {...maturity} />
      </div>
    </AnalysisScreen>
  );
}
