/*
 * Lays out the labour dispatch home page from the service's dashboard figures, with demo data
 * standing in for them. useLiveDashboard takes the solution id and both sets of demo data, and
 * returns cards and deadlines, each with its own flag saying whether it is demo. Those flags
 * travel with the data to every part that shows it, so samples are marked as such. The quick
 * actions, calculators and guide do not depend on that reply.
 */
import { Calculator, FileSearch, Percent, Scale, UserPlus, Wallet } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toTab } from '#page/Workspace/shared/navigation/targets.ts';
import { laborDispatchDemoDeadlines } from '../deadlines.ts';
import {
  cardProps,
  DEMO_NOTE,
  LABOR_DISPATCH_DEMO_CARDS,
  LABOR_DISPATCH_ICONS,
} from '../demo-cards.ts';
import { QuickStartGuide } from '../guide/QuickStartGuide.tsx';
import { CalculatorQuickActions } from '../parts/CalculatorQuickActions.tsx';
import { DeadlineList, type Pill } from '../parts/DeadlineList.tsx';
import { PurposeBanner } from '../parts/PurposeBanner.tsx';
import { QuickStart, type TodayAction } from '../parts/QuickStart.tsx';
import { ReminderPanel } from '../parts/ReminderPanel.tsx';
import { StatCards, TodayStatCard } from '../parts/stat-cards.tsx';
import { greeting } from '../texts.ts';
import { useLiveDashboard } from '../use-live-dashboard.ts';

/**
 * Each action opens a tab. Contract review and the dispatch ratio check share 'compliance', so the
 * titles, not the targets, tell the actions apart.
 */
const ACTIONS: TodayAction[] = [
  {
    icon: UserPlus,
    title: '新员工入职',
    desc: '入职流程：招聘→签合同→社保增员',
    onClick: toTab('employees'),
  },
  { icon: Wallet, title: '薪资结算', desc: '考勤→工资→社保→个税→发放', onClick: toTab('payroll') },
  {
    icon: FileSearch,
    title: '审查合同',
    desc: '上传派遣协议，AI 逐条审查风险',
    onClick: toTab('compliance'),
  },
  {
    icon: Calculator,
    title: '赔偿计算',
    desc: '经济补偿 N/N+1/2N 精确计算',
    onClick: toTab('tools'),
  },
  {
    icon: Percent,
    title: '派遣比例检测',
    desc: '检查用工比例是否超过 10% 上限',
    onClick: toTab('compliance'),
  },
  {
    icon: Scale,
    title: '纠纷处理',
    desc: '辞退方案 + 赔偿金额 + 仲裁应对',
    onClick: toTab('disputes'),
  },
];

/**
 * Pills by deadline type: 'settlement' gives the cyan one, and a type not listed here falls back
 * to COMPLIANCE.
 */
const KINDS: Record<string, Pill> = {
  contract: { label: '合同', tone: 'info' },
  settlement: { label: '结算', tone: 'cyan' },
};
const COMPLIANCE: Pill = { label: '合规', tone: 'violet' };

export function LaborDispatchTodayDashboard({ solution }: { solution: SolutionDefinition }) {
  // The two flags are separate because cards and deadlines can differ in origin. Use
  // deadlinesAreDemo for the reminders and the calendar, and cardsAreDemo for the card note.
  const { cards, cardsAreDemo, deadlines, deadlinesAreDemo } = useLiveDashboard(
    solution.id,
    LABOR_DISPATCH_DEMO_CARDS,
    laborDispatchDemoDeadlines,
  );
  // The card note is undefined for live cards. Cards are keyed by position, so when live cards
  // replace the demo ones, the tile at each place is updated and not built anew. cardProps turns a
  // card into tile props with this solution's icon table.
  return (
    <Panel>
      <PageHeader title={greeting()} note="以下是今天的待办事项和重要提醒" />
      <ReminderPanel title="紧急提醒" items={deadlines} demo={deadlinesAreDemo} />
      <StatCards demoNote={cardsAreDemo ? DEMO_NOTE : undefined}>
        {cards.map((card, index) => (
          <TodayStatCard key={index} {...cardProps(card, LABOR_DISPATCH_ICONS)} />
        ))}
      </StatCards>
      <DeadlineList
        title="📅 截止日历"
        items={deadlines}
        demo={deadlinesAreDemo}
        kindOf={({ type }) => lookUp(KINDS, type) ?? COMPLIANCE}
      />
      <QuickStart actions={ACTIONS} />
      <Section title="🧮 常用计算器">
        <CalculatorQuickActions solution={solution} />
      </Section>
      <QuickStartGuide solution={solution} />
      <PurposeBanner solution={solution} />
    </Panel>
  );
}
