/*
 * Loads three analyses for staff and draws each section once its part has arrived. The parts come
 * through a callback into local state, while the query's own result is just the notice text shown
 * on the screen.
 */
import { useState } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { AnalysisScreen } from '../AnalysisScreen.tsx';
import { loadHeatmaps, type Heatmaps } from './api.ts';
import { BottleneckSection } from './BottleneckSection.tsx';
import { ContractSection } from './ContractSection.tsx';
import { IndustrySection } from './IndustrySection.tsx';

/** For staff: where the AI value chain is tight, whom it hits, and what contracts hide. */
export function AnalyticsHeatmaps() {
  // Starts empty, so a section stays out of the page until its part is there.
  const [{ bottleneck, chain, contract }, setAnswers] = useState<Heatmaps>({});
  const load = useQuery({
    queryKey: ['heatmaps'],
    // Merging into what is shown lets a refresh replace one part at a time while the others stay
    // visible.
    queryFn: ({ signal }) =>
      loadHeatmaps(signal, (part) => setAnswers((shown) => ({ ...shown, ...part }))),
  });
  return (
    <AnalysisScreen
      title="数据热力图分析"
      subtitle="法律风险 · 投资瓶颈 · 产业链冲击"
      sampleNotice={load.data ?? false}
      loading={load.isFetching}
      onRefresh={() => void load.refetch()}
    >
      {bottleneck && <BottleneckSection {...bottleneck} />}
      <div className="flex flex-wrap gap-6 *:last:min-w-96 *:last:flex-1">
        {chain && <IndustrySection {...chain} />}
        {contract && <ContractSection {...contract} />}
      </div>
    </AnalysisScreen>
  );
}
