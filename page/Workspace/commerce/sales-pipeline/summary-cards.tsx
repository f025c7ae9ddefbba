/*
 * Renders the sales summary in three pieces: tiles with the main figures, the split of work
 * between AI and people, and a funnel with one bar per stage. All depend on their props alone and
 * neither fetch nor keep state. The two cards get their frame and demo mark from `SalesCard`; the
 * tiles do without, and so show no mark.
 */
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatYuan, wholePercent } from '#page/ui/format/index.ts';
import type { SalesPipelineSummary } from './api.ts';
import { Bar, Figures, formatW, SalesCard } from './parts.tsx';

export function SalesKpiTiles({ summary }: { summary: SalesPipelineSummary }) {
  return (
    <StatRow>
      <StatTile
        label="漏斗总金额"
        value={formatW(summary.total_open_amount)}
        note={`${summary.total_open_count} 个商机在途`}
      />
      <StatTile
        label="本月成交"
        value={formatW(summary.won_amount_this_month)}
        note={`${summary.won_this_month} 单`}
      />
      <StatTile label="AI 本周完成" value={summary.ai_tasks_this_week} note="自动化任务数" />
      <StatTile
        label="人工介入"
        value={summary.human_interventions_this_week}
        note="高价值决策点"
      />
    </StatRow>
  );
}

/**
 * Reaching it is enough: a share of exactly 70 counts as on target.
 */
const AIM_PERCENT = 70;

/**
 * The 10-80-10 strip is a fixed picture that doesn't follow the props; only the figures and the
 * last line tell of the actual week.
 */
export function ExecutionSplitCard({
  ai,
  human,
  demo,
}: {
  ai: number;
  human: number;
  demo: boolean;
}) {
  // 12 tasks by AI and 3 by people give 80. Without any task there is no meaningful share, so the
  // line that shows it is left out.
  const share = wholePercent(ai, ai + human);
  return (
    <SalesCard title="10-80-10 执行分布" note="本周 · Verrick 法则" demo={demo}>
      <div className="grid grid-cols-[1fr_8fr_1fr] gap-px overflow-hidden rounded-small text-center text-caption leading-6">
        <span title="10% 构想（人工）：定义 ICP、设定策略" className="bg-warn/24">
          10%
        </span>
        <span title="80% 执行（AI）：搜索/预审/提案/复盘" className="bg-info/24">
          AI 80%
        </span>
        <span title="10% 整合（人工）：品味过滤、成交庆祝" className="bg-warn/24">
          10%
        </span>
      </div>
      <p className="flex flex-wrap gap-x-4 gap-y-1">
        <Status tone="warn">人工判断（构想 + 整合）</Status>
        <Status tone="info">AI 执行（搜索/资格审/提案/复盘）</Status>
      </p>
      <Figures figures={{ 'AI 自动完成任务': ai, 人工介入次数: human }} />
      {ai + human > 0 && (
        <p className="text-caption text-muted">
          本周实际 AI 占比 {share}%
          {share >= AIM_PERCENT ? ' · ✓ 达到目标' : ' · ↑ 建议开启更多自动化'}
        </p>
      )}
    </SalesCard>
  );
}

/**
 * Bars are measured against the fullest stage, not the sum: 12 beside a top count of 24 fills
 * half. Amounts below 10,000 stay in yuan, as 400 would otherwise read ¥0.0w.
 */
export function SalesFunnel({
  stages,
  demo,
}: Pick<SalesPipelineSummary, 'stages'> & { demo: boolean }) {
  // The 1 keeps the divisor above zero when each count is 0, and gives a finite number when there
  // are no stages.
  const most = Math.max(1, ...stages.map(({ count }) => count));
  return (
    <SalesCard title="销售漏斗" note={!demo && '实时数据'} demo={demo}>
      {stages.map(({ stage, label, color, count, amount }) => (
        <Bar
          key={stage}
          label={label}
          color={color}
          percent={wholePercent(count, most)}
          figures={[`${count} 家`, amount >= 10_000 ? formatW(amount) : formatYuan(amount)]}
        />
      ))}
    </SalesCard>
  );
}
