/*
 * Lays out the investment home page: reminders, tracker alerts, number cards, an events calendar,
 * quick actions and tools. Both the reminders and the calendar are drawn from investDemoEvents and
 * flagged as demo, and the card figures are fixed samples with a note saying so. TrackerAlerts
 * takes no props from here, so its content does not depend on the solution. Small helpers turn an
 * event's days and type into the wording and pill shown.
 */
import {
  Activity,
  Briefcase,
  ChartPie,
  Columns4,
  Eye,
  FileCheck,
  FileText,
  Gem,
  Globe,
  Goal,
  RadioTower,
  Search,
  ShieldAlert,
  Waypoints,
} from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toTab } from '#page/Workspace/shared/navigation/targets.ts';
import { investDemoEvents, type DeadlineItem } from '../deadlines.ts';
import { QuickStartGuide } from '../guide/QuickStartGuide.tsx';
import { CalculatorQuickActions } from '../parts/CalculatorQuickActions.tsx';
import { DeadlineList, type Pill } from '../parts/DeadlineList.tsx';
import { PurposeBanner } from '../parts/PurposeBanner.tsx';
import { QuickStart, type TodayAction } from '../parts/QuickStart.tsx';
import { ReminderPanel } from '../parts/ReminderPanel.tsx';
import { StatCards, TodayStatCard } from '../parts/stat-cards.tsx';
import { TrackerAlerts } from '../parts/TrackerAlerts.tsx';
import { greeting } from '../texts.ts';

/**
 * Each action opens a tab. Two of them, the four pillar study and the global macro view, lead to
 * the same 'macro' tab, so the target cannot serve as a unique key; the titles do differ.
 */
const ACTIONS: TodayAction[] = [
  {
    icon: Goal,
    title: '效果复盘',
    desc: 'Paper Loop、瓶颈、热点和调度器闭环',
    onClick: toTab('invest-dashboard'),
  },
  {
    icon: Gem,
    title: '机会池',
    desc: '发现主题和相关标的，进入个股研究',
    onClick: toTab('opportunity-discovery'),
  },
  {
    icon: Search,
    title: '个股深度',
    desc: '行业定位+财务+估值+投资建议',
    onClick: toTab('research'),
  },
  {
    icon: Waypoints,
    title: '访谈图谱',
    desc: '从高质量访谈网络生成产业链信号和股票候选',
    onClick: toTab('interview-graph'),
  },
  {
    icon: ChartPie,
    title: '组合参考',
    desc: '真实组合、持仓数和 AI 多空建议',
    onClick: toTab('portfolio'),
  },
  {
    icon: ShieldAlert,
    title: '风险验证',
    desc: '颠覆评估、做空信号和做多机会',
    onClick: toTab('risk-signals'),
  },
  {
    icon: RadioTower,
    title: '机构/预测',
    desc: '13F、机构共识和预测追踪',
    onClick: toTab('institution-signals'),
  },
  {
    icon: Columns4,
    title: '四柱研判',
    desc: '宏观→行业→个股→操作，完整决策链',
    onClick: toTab('macro'),
  },
  { icon: Globe, title: '全球宏观', desc: 'Veldscope 七大信号+BUY/CASH', onClick: toTab('macro') },
  {
    icon: FileCheck,
    title: '研报合规',
    desc: '内容审查+利益冲突+免责声明',
    onClick: toTab('compliance-pub'),
  },
];

/**
 * Keyed by an event's type. The broad Record<string, Pill> type lets any string be looked up, and
 * a type that is not listed gets REVIEW in the calendar.
 */
const KINDS: Record<string, Pill> = {
  earnings: { label: '财报', tone: 'info' },
  report: { label: '研报', tone: 'violet' },
  macro: { label: '宏观', tone: 'cyan' },
};
/**
 * Kept outside KINDS because it is the answer for every unlisted type, not for a type of its own.
 */
const REVIEW: Pill = { label: '检视', tone: 'neutral' };

/**
 * Words the time left for the reminder panel. With 0 days it says today, with 1 tomorrow, and with
 * 5 it gives '5 天后', each followed by the date in brackets. Zero is tested first and returns
 * early, so the last line just has to part 1 from the rest.
 */
function whenText({ daysLeft, date }: DeadlineItem): string {
  if (daysLeft === 0) return `今日（${date}）`;
  return daysLeft === 1 ? `明日（${date}）` : `${daysLeft} 天后（${date}）`;
}

export function InvestTodayDashboard({ solution }: { solution: SolutionDefinition }) {
  // Read once per render, so the reminders and the calendar list the same events.
  const events = investDemoEvents();
  // The two event parts word their dates differently: the reminders use whenText, while the
  // calendar's dateLine returns the bare date. Both carry the `demo` flag, which must go if real
  // events ever replace the samples, together with the note on the cards. That note covers the
  // figures and the market signal alike.
  return (
    <Panel>
      <PageHeader title={`${greeting()}，研究员`} note="以下是今日市场要闻和待办事项" />
      <ReminderPanel title="盘前提醒" items={events} demo when={whenText} />
      <TrackerAlerts />
      <StatCards demoNote="以上数字和信号均为示例，不构成投资建议">
        <TodayStatCard
          icon={Briefcase}
          tone="info"
          label="持仓标的"
          value="12"
          sub="3 只近期有财报"
          onClick={toTab('portfolio')}
        />
        <TodayStatCard
          icon={Eye}
          tone="violet"
          label="关注标的"
          value="25"
          sub="5 只估值进入区间"
          onClick={toTab('research')}
        />
        <TodayStatCard
          icon={Activity}
          tone="good"
          label="市场信号"
          value="BUY"
          sub="MEI 综合评分 72"
          onClick={toTab('macro')}
        />
        <TodayStatCard
          icon={FileText}
          tone="warn"
          label="待发布研报"
          value="3"
          sub="1 篇待合规审查"
          onClick={toTab('compliance-pub')}
        />
      </StatCards>
      <DeadlineList
        title="📅 财报 & 研报日历"
        items={events}
        demo
        dateLine={({ date }) => date}
        kindOf={({ type }) => lookUp(KINDS, type) ?? REVIEW}
        soonLabel="本周"
      />
      <QuickStart actions={ACTIONS} />
      <Section title="🧮 常用工具">
        <CalculatorQuickActions solution={solution} />
      </Section>
      <QuickStartGuide solution={solution} />
      <PurposeBanner solution={solution} />
    </Panel>
  );
}
