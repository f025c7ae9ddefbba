/*
 * Shows one panel above a task's other offers, chosen by task id from a fixed table. The three
 * boards are loaded by dynamic import, while the small cards come in with this module. Panels
 * filled with sample data carry a mark saying so.
 */
import type { ReactNode } from 'react';
import { lazily } from '#page/ui/states/lazily.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { ContractTemplates, MacroSignals, PublicationChecklist, TaskStatCards } from './cards.tsx';
import {
  DISPATCH_COMPLIANCE_DEMO_CARDS,
  LEGAL_BILLING_DEMO_CARDS,
  PAYROLL_DEMO_CARDS,
} from './samples.ts';

const Loading = () => <p className="grid h-72 place-items-center text-muted">加载中...</p>;

/**
 * The import sits inside the function, so loading this module does not load the board; Loading
 * stands in its place meanwhile.
 */
const EmployeeKanbanPanel = lazily(
  async () => (await import('../../boards/EmployeeKanbanPanel.tsx')).default,
  Loading,
);
const CaseKanbanPanel = lazily(
  async () => (await import('../../boards/CaseKanbanPanel.tsx')).default,
  Loading,
);
const WatchlistPanel = lazily(
  async () => (await import('../../boards/WatchlistPanel.tsx')).default,
  Loading,
);

/**
 * These elements are created once, when the module loads, but a panel renders only when its entry
 * is chosen. demo must stay true while the content shows invented figures; the contract templates
 * have none.
 */
const OVERVIEWS: Record<string, { title: string; demo: boolean; content: ReactNode }> = {
  employees: { title: '👷 员工花名册', demo: true, content: <EmployeeKanbanPanel /> },
  compliance: {
    title: '🛡️ 合规状态',
    demo: true,
    content: <TaskStatCards cards={DISPATCH_COMPLIANCE_DEMO_CARDS} />,
  },
  payroll: {
    title: '💰 本月薪资概览',
    demo: true,
    content: <TaskStatCards cards={PAYROLL_DEMO_CARDS} />,
  },
  cases: { title: '📋 案件看板', demo: true, content: <CaseKanbanPanel /> },
  contracts: { title: '📄 合同模板', demo: false, content: <ContractTemplates /> },
  billing: {
    title: '💰 本月收费概览',
    demo: true,
    content: <TaskStatCards cards={LEGAL_BILLING_DEMO_CARDS} />,
  },
  portfolio: { title: '📊 自选股看板', demo: true, content: <WatchlistPanel /> },
  macro: { title: '🌐 Veldscope 全球信号', demo: true, content: <MacroSignals /> },
  'compliance-pub': { title: '✅ 研报发布合规清单', demo: true, content: <PublicationChecklist /> },
};

/** A picture of the work, for the tasks that have one. */
export function TaskOverview({ taskId }: { taskId: string }) {
  const overview = OVERVIEWS[taskId];
  // legal-docs and disputes, for example, have no entry and so get no empty section.
  if (!overview) return null;
  return (
    <Section title={overview.title} mark={overview.demo && <DemoMark />}>
      {overview.content}
    </Section>
  );
}
