/*
 * Lays out the law firm's start page, with one list of deadlines feeding three places: the
 * reminder panel, the figure on the urgent card and the calendar. The hook takes the solution's id
 * with a set of demonstration cards and a maker of demonstration dates, and returns cards and
 * deadlines, each with its own flag, which decides whether the parts drawn from them are marked as
 * invented. Files dropped on the page are attached and the chat is opened. The tiles below lead to
 * other tabs or begin a question in the chat.
 */
import { Calculator, FileSearch, FolderPlus, Hourglass, Mail, Mic } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { FileDropArea } from '#page/ui/fields/FileDropArea.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { attach } from '#page/Workspace/chat/composer/attach/attachments.ts';
import { toBegunQuestion } from '#page/Workspace/chat/composer/begin-question.ts';
import { toTab } from '#page/Workspace/shared/navigation/targets.ts';
import { countUrgent, lawFirmDemoDeadlines } from '../deadlines.ts';
import { cardProps, DEMO_NOTE, LAW_FIRM_DEMO_CARDS, LAW_FIRM_ICONS } from '../demo-cards.ts';
import { QuickStartGuide } from '../guide/QuickStartGuide.tsx';
import { CalculatorQuickActions } from '../parts/CalculatorQuickActions.tsx';
import { DeadlineList, nameOf } from '../parts/DeadlineList.tsx';
import { PurposeBanner } from '../parts/PurposeBanner.tsx';
import { LawFirmActionCard, QuickStart, type TodayAction } from '../parts/QuickStart.tsx';
import { ReminderPanel } from '../parts/ReminderPanel.tsx';
import { LawFirmStatCard, StatCards } from '../parts/stat-cards.tsx';
import { greeting } from '../texts.ts';
import { useLiveDashboard } from '../use-live-dashboard.ts';

/**
 * The helpers run once, when the module loads, and what they return is the click handler.
 * QuickStart uses the titles as React keys, so no two may be alike.
 */
const ACTIONS: TodayAction[] = [
  {
    icon: FileSearch,
    title: '审查合同',
    desc: '拖入合同，AI 逐条审查风险标注',
    onClick: toTab('contracts'),
  },
  {
    icon: FolderPlus,
    title: '新建案件',
    desc: '案件立案 → 证据分析 → 策略制定 → 费用预算',
    onClick: toTab('cases'),
  },
  {
    icon: Mail,
    title: '起草律师函',
    desc: '输入事实，AI 生成可直接发送的律师函',
    onClick: toTab('legal-docs'),
  },
  {
    icon: Calculator,
    title: '计算诉讼费',
    desc: '输入标的额，精确计算案件受理费',
    onClick: toTab('billing'),
  },
  {
    icon: Hourglass,
    title: '查诉讼时效',
    desc: '一般民事 3 年 / 劳动争议 1 年 / 人身损害',
    onClick: toTab('tools'),
  },
  {
    icon: Mic,
    title: '庭审转写',
    desc: '上传录音 → Whisper 本地转写 → 法律要点提取',
    onClick: toBegunQuestion('请转写「文档」里的庭审录音，并提取法律要点'),
  },
];

export function LawFirmTodayDashboard({ solution }: { solution: SolutionDefinition }) {
  // The two flags are separate, so invented cards can stand beside deadlines that aren't, and the
  // other way round. The third argument is the function itself, not its result.
  const { cards, cardsAreDemo, deadlines, deadlinesAreDemo } = useLiveDashboard(
    solution.id,
    LAW_FIRM_DEMO_CARDS,
    lawFirmDemoDeadlines,
  );
  // In the cards below, the count is spread after cardProps so that it replaces the fixed '0' of
  // the demonstration card. On 30 January the demonstration deadlines are 2, 3, 7 and 16 days off,
  // the first two urgent, so the card shows 2. Cards that aren't demonstration ones keep their own
  // value.
  return (
    <FileDropArea
      text="松开鼠标，把合同交给 AI 审查"
      onFiles={(files) => {
        attach(files);
        // toTab only builds a handler; the second pair of parentheses does the navigating.
        toTab('chat')();
      }}
    >
      <Panel>
        <PageHeader title={greeting()} note="以下是今天的案件动态和重要截止日" />
        <ReminderPanel
          title="紧急截止"
          tone="bad"
          items={deadlines}
          demo={deadlinesAreDemo}
          what={(item) => (item.type ? `${nameOf(item)} — ${item.type}` : nameOf(item))}
        />
        <StatCards demoNote={cardsAreDemo ? DEMO_NOTE : undefined}>
          {cards.map((card, index) => (
            <LawFirmStatCard
              key={index}
              {...cardProps(card, LAW_FIRM_ICONS)}
              {...(cardsAreDemo && card.id === 'deadlines' && { value: countUrgent(deadlines) })}
            />
          ))}
        </StatCards>
        <DeadlineList
          title="📅 案件日历"
          items={deadlines}
          demo={deadlinesAreDemo}
          dateLine={({ type, date }) => (type ? `${type} · 截止 ${date}` : `截止 ${date}`)}
          onShowAll={toTab('cases')}
        />
        <QuickStart actions={ACTIONS} card={LawFirmActionCard} />
        <Section title="🧮 常用计算器">
          <CalculatorQuickActions solution={solution} />
        </Section>
        <QuickStartGuide solution={solution} />
        <PurposeBanner solution={solution} />
      </Panel>
    </FileDropArea>
  );
}
