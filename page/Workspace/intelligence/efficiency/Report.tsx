import { Clock, Download, ListChecks, TrendingUp, Zap } from 'lucide-react';
import type { CostBenefitReport, TaskEfficiency } from '#bridge/records/efficiency.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { BarChart } from '#page/ui/charts/index.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { shorten } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { exportEfficiencyReport, formatDurationMs } from './report-text.ts';

const MANUAL = { name: '人工（估算）', color: 'var(--bad)' };
const ASSISTED = { name: 'Kiv', color: 'var(--good)' };
const NAME_LENGTH = 10;

const shortName = ({ name }: TaskEfficiency): string => shorten(name, NAME_LENGTH);

const times = (manualMs: number, assistedMs: number) => (
  <>
    <p>人工（估算）：{formatDurationMs(manualMs)}</p>
    <p>Kiv：{formatDurationMs(assistedMs)}</p>
  </>
);

const TaskEfficiencyTooltip = (task: TaskEfficiency) => (
  <>
    {times(task.avgManualMs, task.avgAssistedMs)}
    <p className="font-strong">节省 {task.savedPercent}%</p>
  </>
);

export function Report({ report }: { report: CostBenefitReport }) {
  const { totalManualMs, totalAssistedMs, savedPercent, tasks } = report;
  const [manual, assisted] = [formatDurationMs(totalManualMs), formatDurationMs(totalAssistedMs)];
  return (
    <>
      <StatRow>
        <StatTile label="总操作次数" icon={<ListChecks aria-hidden />} value={report.taskCount} />
        <StatTile
          label="人工总耗时"
          icon={<Clock aria-hidden />}
          value={manual}
          note="不用 Kiv（估算）"
        />
        <StatTile
          label="Kiv 总耗时"
          icon={<Zap aria-hidden />}
          value={assisted}
          note="使用 Kiv"
          tone="good"
        />
        <StatTile
          label="效率提升"
          icon={<TrendingUp aria-hidden />}
          value={`${savedPercent}%`}
          note={`节省 ${formatDurationMs(report.savedMs)}（估算）`}
          tone="good"
        />
      </StatRow>
      <Section title="时间对比" aside={<Badge tone="good">节省 {savedPercent}%</Badge>}>
        <Card>
          <BarChart
            across
            summary={`总耗时：人工（估算）${manual}，Kiv ${assisted}`}
            height={72}
            rows={[report]}
            label={() => '总耗时'}
            axis={false}
            series={[
              { ...MANUAL, value: () => totalManualMs },
              { ...ASSISTED, value: () => totalAssistedMs },
            ]}
            tip={() => times(totalManualMs, totalAssistedMs)}
          />
        </Card>
      </Section>
      {tasks.length > 0 && (
        <Section
          title="各任务效率明细"
          aside={
            <Button
              size="small"
              icon={Download}
              onClick={() => void exportEfficiencyReport(report)}
            >
              导出报告
            </Button>
          }
        >
          <Card>
            <BarChart
              across
              summary="各任务人工与 Kiv 的平均耗时"
              height={Math.max(120, 52 * tasks.length)}
              rows={tasks}
              label={shortName}
              detail={({ name, count }) => `${name}（${count}次）`}
              axis={formatDurationMs}
              series={[
                { ...MANUAL, value: (task) => task.avgManualMs },
                { ...ASSISTED, value: (task) => task.avgAssistedMs },
              ]}
              tip={TaskEfficiencyTooltip}
            />
          </Card>
        </Section>
      )}
    </>
  );
}
