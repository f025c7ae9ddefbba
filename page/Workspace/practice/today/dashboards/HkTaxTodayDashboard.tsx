/*
 * Lays out the Hong Kong tax home page, with its wording in traditional characters. The filing
 * dates are computed once per render and go to the reminders, the urgent card and the countdown.
 * The other three card figures are fixed samples, which the note says. Most clicks open a prepared
 * question, and the filing card and the countdown lead to the 'tax-filing' tab.
 */
import {
  ArrowLeftRight,
  Calculator,
  CircleCheck,
  ClipboardList,
  Clock,
  Globe,
  Landmark,
  ShieldCheck,
  TriangleAlert,
} from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { toQuestion, toTab } from '#page/Workspace/shared/navigation/targets.ts';
import { countUrgent, hkTaxDeadlines } from '../deadlines.ts';
import { CalculatorChip } from '../parts/CalculatorChip.tsx';
import { CalculatorQuickActions } from '../parts/CalculatorQuickActions.tsx';
import { DeadlineList } from '../parts/DeadlineList.tsx';
import { PurposeBanner } from '../parts/PurposeBanner.tsx';
import { QuickStart, type TodayAction } from '../parts/QuickStart.tsx';
import { ReminderPanel } from '../parts/ReminderPanel.tsx';
import { StatCards, TodayStatCard } from '../parts/stat-cards.tsx';
import { greeting, TODAY_TEXTS } from '../texts.ts';

/**
 * Each of these opens a question, so the prompt text is what the assistant receives and matters as
 * much as the title. The tax rates in the first description are display text; nothing here
 * calculates with them, so a change of rates means editing the string.
 */
const ACTIONS: TodayAction[] = [
  {
    icon: Calculator,
    title: '利得稅計算',
    desc: '兩級稅率：首 HKD 200 萬 @ 8.25%，餘額 @ 16.5%',
    onClick: toQuestion(
      '我的香港有限公司 2024/25 年度帳面利潤 HKD 500 萬，請計算應繳利得稅及暫繳稅',
    ),
  },
  {
    icon: Landmark,
    title: '銀行月結單整理',
    desc: '上傳港銀月結單，AI 自動解析交易',
    onClick: toQuestion('幫我整理銀行月結單，解析交易記錄並標記可疑交易'),
  },
  {
    icon: Globe,
    title: '離岸豁免評估',
    desc: '評估離岸收入是否符合豁免條件',
    onClick: toQuestion('我公司有一筆來自海外客戶的收入，請評估是否符合離岸豁免條件'),
  },
  {
    icon: ArrowLeftRight,
    title: '轉移定價分析',
    desc: '關聯交易獨立交易原則 (ALP) 分析',
    onClick: toQuestion('我們與關聯公司之間有交易，請幫我做轉移定價可比性分析'),
  },
  {
    icon: ShieldCheck,
    title: 'AML/KYC 篩查',
    desc: '客戶盡職調查與合規篩查',
    onClick: toQuestion('幫我對一位新客戶進行 AML/KYC 盡職調查'),
  },
  {
    icon: ClipboardList,
    title: '年度審計準備',
    desc: '生成審計材料清單 + 合規預警',
    onClick: toQuestion('幫我準備年度審計所需材料清單，檢查是否有合規風險'),
  },
];

/**
 * Handed to CalculatorQuickActions as its fallback. Each entry is spread into a CalculatorChip, so
 * the field names must match that component's props, and the label doubles as the React key, so
 * labels must stay distinct.
 */
const FALLBACK_CALCULATORS = [
  { icon: '🧮', label: '利得稅計算', onClick: toQuestion('/利得稅') },
  { icon: '💰', label: '薪俸稅估算', onClick: toQuestion('幫我估算香港薪俸稅') },
  { icon: '🏠', label: '印花稅計算', onClick: toQuestion('幫我計算香港物業印花稅') },
  { icon: '📊', label: '暫繳稅計算', onClick: toQuestion('幫我計算暫繳利得稅金額') },
];

/**
 * The traditional wording has to be passed on by hand: to greeting as an argument, to the
 * reminder, countdown and quick start parts as a prop. StatCards takes a `traditional` flag
 * instead. A part added without it gets no hint from this page about which script to use.
 */
const texts = TODAY_TEXTS.traditional;

export function HkTaxTodayDashboard({ solution }: { solution: SolutionDefinition }) {
  // Kept in one variable so that the reminders, the count and the countdown describe the same set
  // of dates.
  const deadlines = hkTaxDeadlines();
  // The urgent card turns 'bad' from a count of 1 upwards and is neutral at 0. The countdown gets
  // its own `soonWithin` of 30, set apart from the count on that card, so changing one does not
  // move the other. Cards without an onClick, like the finished one, lead nowhere.
  return (
    <Panel>
      <PageHeader
        title={greeting(texts)}
        mark={<span className="text-caption text-muted">🇭🇰 香港財稅工作台</span>}
        note="以下是近期的稅務申報截止日和待辦事項"
      />
      <ReminderPanel title="緊急提醒" items={deadlines} texts={texts} />
      <StatCards traditional demoNote="「即將到期申報」按申報日曆計算，其餘三項為示例">
        <TodayStatCard
          icon={Landmark}
          tone="info"
          label="月結單待處理"
          value="6"
          sub="本月新收銀行對賬單"
          onClick={toQuestion('幫我整理本月銀行月結單，解析交易記錄')}
        />
        <TodayStatCard
          icon={TriangleAlert}
          tone="warn"
          label="可疑交易"
          value="2"
          sub="待 AML 合規審查"
          onClick={toQuestion('幫我進行 AML/KYC 客戶篩查')}
        />
        <TodayStatCard
          icon={Clock}
          tone={countUrgent(deadlines) > 0 ? 'bad' : 'neutral'}
          label="即將到期申報"
          value={countUrgent(deadlines)}
          sub="14天內截止"
          onClick={toTab('tax-filing')}
        />
        <TodayStatCard
          icon={CircleCheck}
          tone="good"
          label="本月已完成"
          value="5"
          sub="稅務 / 合規任務"
        />
      </StatCards>
      <DeadlineList
        title="📅 IRD 申報倒計時"
        items={deadlines}
        soonWithin={30}
        texts={texts}
        onShowAll={toTab('tax-filing')}
      />
      <QuickStart actions={ACTIONS} texts={texts} />
      <Section title="🧮 常用計算器">
        <CalculatorQuickActions
          solution={solution}
          fallback={FALLBACK_CALCULATORS.map((chip) => (
            <CalculatorChip key={chip.label} {...chip} />
          ))}
        />
      </Section>
      <PurposeBanner solution={solution} />
    </Panel>
  );
}
