/*
 * Lays out the finance home page: reminders, number cards, filing countdown, quick actions,
 * calculators and guide. The filing dates are computed once per render and shared by the reminder
 * panel, the urgent card and the countdown list. The remaining figures are fixed sample text, as
 * the note on the cards tells the user. Clicks lead to another tab or to a prepared question,
 * through handlers made by toTab and toQuestion.
 */
import {
  BookOpen,
  Calculator,
  ChartColumn,
  CircleCheck,
  ClipboardList,
  Clock,
  FileSearch,
  Receipt,
  ShieldCheck,
  TriangleAlert,
} from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toQuestion, toTab } from '#page/Workspace/shared/navigation/targets.ts';
import { countUrgent, financeTaxDeadlines } from '../deadlines.ts';
import { QuickStartGuide } from '../guide/QuickStartGuide.tsx';
import { CalculatorQuickActions } from '../parts/CalculatorQuickActions.tsx';
import { DeadlineList } from '../parts/DeadlineList.tsx';
import { PurposeBanner } from '../parts/PurposeBanner.tsx';
import { QuickStart, type TodayAction } from '../parts/QuickStart.tsx';
import { ReminderPanel } from '../parts/ReminderPanel.tsx';
import { StatCards, TodayStatCard } from '../parts/stat-cards.tsx';
import { greeting } from '../texts.ts';

/**
 * Built once when the module loads, which works because toTab and toQuestion return click handlers
 * and do not navigate themselves. The contract review tile opens a question; the others open a
 * tab, so their strings must be existing tab names.
 */
const ACTIONS: TodayAction[] = [
  {
    icon: Receipt,
    title: '录入发票',
    desc: '上传发票图片，AI 自动生成凭证',
    onClick: toTab('bookkeeping'),
  },
  {
    icon: FileSearch,
    title: '审查合同',
    desc: '上传合同，AI 逐条审查风险',
    onClick: toQuestion('帮我审查合同，标注风险条款并给出修改建议'),
  },
  {
    icon: Calculator,
    title: '算税',
    desc: '个税 / 增值税 / 印花税 / 企业所得税',
    onClick: toTab('tools'),
  },
  {
    icon: ChartColumn,
    title: '税负分析',
    desc: '测算企业综合税负率，对标行业',
    onClick: toTab('tax-planning'),
  },
  {
    icon: ShieldCheck,
    title: '发票合规检查',
    desc: '批量检查发票合规性，标注异常',
    onClick: toTab('invoices'),
  },
  {
    icon: ClipboardList,
    title: '年审准备',
    desc: '生成审计材料清单 + 异常预警',
    onClick: toTab('reports'),
  },
];

export function FinanceTodayDashboard({ solution }: { solution: SolutionDefinition }) {
  // One array feeds three parts of the page. Calling financeTaxDeadlines separately for each could
  // let them disagree if the day turned between calls.
  const deadlines = financeTaxDeadlines();
  // The filing card takes both its number and its tone from countUrgent: a count of 0 is shown in
  // neutral, 1 or more in the 'bad' tone. If that card's meaning changes, the demo note has to
  // change too, since it names the one computed figure among the four. The finished card has no
  // onClick, as it leads nowhere.
  return (
    <Panel>
      <PageHeader title={greeting()} note="以下是今天的待办事项和重要提醒" />
      <ReminderPanel title="紧急提醒" items={deadlines} />
      <StatCards demoNote="「即将到期申报」按申报日历计算，其余三项为示例">
        <TodayStatCard
          icon={BookOpen}
          tone="info"
          label="待记账凭证"
          value="12"
          sub="本月新增发票"
          onClick={toTab('bookkeeping')}
        />
        <TodayStatCard
          icon={TriangleAlert}
          tone="warn"
          label="异常待处理"
          value="3"
          sub="发票/余额异常"
          onClick={toTab('invoices')}
        />
        <TodayStatCard
          icon={Clock}
          tone={countUrgent(deadlines) > 0 ? 'bad' : 'neutral'}
          label="即将到期申报"
          value={countUrgent(deadlines)}
          sub="3天内截止"
          onClick={toTab('tax-filing')}
        />
        <TodayStatCard
          icon={CircleCheck}
          tone="good"
          label="本月已完成"
          value="8"
          sub="任务 / 流程"
        />
      </StatCards>
      <DeadlineList title="📅 申报倒计时" items={deadlines} onShowAll={toTab('tax-filing')} />
      <QuickStart actions={ACTIONS} />
      <Section title="🧮 常用计算器">
        <CalculatorQuickActions solution={solution} />
      </Section>
      <QuickStartGuide solution={solution} />
      <PurposeBanner solution={solution} />
    </Panel>
  );
}
