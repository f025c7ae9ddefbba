import { ChartNoAxesCombined } from 'lucide-react';
import { useEffect, useState } from 'react';
import { askBackEnd, hasZideverBridge } from '#page/service/bridge.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { LoadingLine } from '#page/ui/states/Spinner.tsx';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import { reportQuery } from './api.ts';
import { Optimization } from './Optimization.tsx';
import { Report } from './Report.tsx';

const RANGES = ['7', '30', '90'].map((value) => ({ value, label: `${value}天` }));

const EfficiencyEmptyState = () => (
  <EmptyState
    icon={ChartNoAxesCombined}
    title="暂无效率数据"
    text="使用 Kiv 处理业务后，系统会自动记录操作耗时。 数据积累后，您将看到详细的成本收益分析报告。"
  />
);

/** What the program saved its user in this solution, and what more the service thinks it could. */
export function EfficiencyPanel({ solution }: TabPanelProps) {
  const kind = solution.agents[0]?.id ?? '';
  const [days, setDays] = useState('30');
  const query = useQuery(reportQuery(solution.id, Number(days)));

  useEffect(() => {
    void askBackEnd(({ observer }) =>
      observer.recordAction(solution.id, kind, 'efficiency_panel_viewed'),
    );
  }, [solution.id, kind]);

  return (
    <Panel>
      <PageHeader
        icon={<ChartNoAxesCombined aria-hidden />}
        title="效率报告 · 成本收益分析"
        note="对比使用 Kiv 前后的操作耗时，量化 AI 专家带来的效率提升"
      >
        <Chips label="统计范围" options={RANGES} value={days} onChange={setDays} />
      </PageHeader>
      <QueryView
        query={query}
        errorTitle="效率数据加载失败"
        loading={<LoadingLine>加载效率数据...</LoadingLine>}
      >
        {(report) => (report?.taskCount ? <Report report={report} /> : <EfficiencyEmptyState />)}
      </QueryView>
      {kind && hasZideverBridge() && <Optimization kind={kind} />}
    </Panel>
  );
}
