/*
 * Lists the prebuilt brand reports and opens one at a time in place of the list. A single table
 * describes the reports, and both the list rows and the opened view are drawn from it. The chosen
 * id is local state, so it is forgotten when this component unmounts. The views get no props; each
 * reads the ledger by itself.
 */
import { ChartColumn, Clock, ListChecks, Scale, Trophy } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { OpenRow } from '#page/ui/actions/OpenRow.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { useBrandLedger } from '../ledger/store.ts';
import { BrandProfitRanking } from './views/BrandProfitRanking.tsx';
import { CommissionAgingReport } from './views/CommissionAgingReport.tsx';
import { MonthlyPnlReport } from './views/MonthlyPnlReport.tsx';
import { ReconDiffReport } from './views/ReconDiffReport.tsx';
import { SettlementProgressReport } from './views/SettlementProgressReport.tsx';

/**
 * The order here is the order on screen. An `id` must be unique, as it is both the row key and the
 * value that picks the report. The number of reports is also written out in the section's note
 * below, so a new entry means changing that text.
 */
const BRAND_REPORTS = [
  {
    id: 'monthly-pnl',
    name: '品牌利润月报',
    description: '各品牌月度 GMV / 佣金 / 扣款 / 净收入',
    Icon: ChartColumn,
    View: MonthlyPnlReport,
  },
  {
    id: 'aging',
    name: '佣金账龄分析',
    description: '按结算状态分桶，识别逾期应收',
    Icon: Clock,
    View: CommissionAgingReport,
  },
  {
    id: 'ranking',
    name: '品牌盈亏排行',
    description: '按净收入排序，快速发现亏损品牌',
    Icon: Trophy,
    View: BrandProfitRanking,
  },
  {
    id: 'progress',
    name: '结算进度总览',
    description: '各品牌结算单完成率与待办',
    Icon: ListChecks,
    View: SettlementProgressReport,
  },
  {
    id: 'recon-diff',
    name: '对账差异汇总',
    description: '需要核实的对账差异清单',
    Icon: Scale,
    View: ReconDiffReport,
  },
];

export function BrandReportCenter() {
  const { brands } = useBrandLedger();
  // Undefined stands for the list itself.
  const [chosen, setChosen] = useState<string>();
  const report = BRAND_REPORTS.find(({ id }) => id === chosen);

  if (report) {
    // Clearing the choice brings the list back and unmounts the report.
    const back = (
      <Button look="quiet" size="small" onClick={() => setChosen(undefined)}>
        ← 报表列表
      </Button>
    );
    return (
      <Section title={report.name} aside={back}>
        <report.View />
      </Section>
    );
  }
  // The hint about missing brands only adds to the list: the reports can still be opened and show
  // their own empty states.
  return (
    <Section title="报表中心" note="5 张预制报表，全部从品牌台账实时计算">
      <Card flush>
        <div className="divide-y divide-line">
          {BRAND_REPORTS.map(({ id, name, description, Icon }) => (
            <OpenRow
              key={id}
              icon={<Icon aria-hidden className="text-accent" />}
              label={name}
              note={description}
              onClick={() => setChosen(id)}
            />
          ))}
        </div>
      </Card>
      {brands.length === 0 && (
        <p className="mt-2 text-caption text-muted">请先在「品牌台账」中添加品牌和结算数据</p>
      )}
    </Section>
  );
}
