/*
 * Maps each tab id to the component that draws it, and looks the component up for ids that may not
 * be real. The Record type makes the compiler demand an entry for each WorkspaceTabId, so a new id
 * needs a panel here. Several ids share one component, which then has to learn from its props what
 * to show. The lookup goes through Object.hasOwn because a plain index would also find inherited
 * names: 'toString' would give a function that is no panel, where the chat belongs.
 */
import type { ComponentType } from 'react';
import { lazily, type Lazy } from '#page/ui/states/lazily.tsx';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { panelBySolution } from './shared/panel-by-solution.tsx';
import type { TabPanelProps } from './shared/panel-props.ts';
import { WorkflowRunnerPanel } from './workflows/runner/WorkflowRunnerPanel.tsx';

/**
 * The preload function is optional because the table also holds a statically imported component,
 * WorkflowRunnerPanel, which is declared as an ordinary one. Whoever wants to fetch a panel ahead
 * must therefore check that preload is there.
 */
type TabPanel = ComponentType<TabPanelProps> & Partial<Pick<Lazy<TabPanelProps>, 'preload'>>;

/**
 * Held in a constant because the 'chat' and 'dispatch-dashboard' entries and the fallback in
 * panelOf must give the same component. A second lazily call would make another component type,
 * and React discards a panel's state when the type at its place changes. The loader awaits the
 * module and hands over the named export, not the module itself. Keep the import dynamic: a static
 * import of the same module here would load it along with this table.
 */
const chat = lazily(async () => (await import('./chat/ChatPanel.tsx')).ChatPanel);
/**
 * ToolsTab imports its cards statically, and they import the form, so these arrive together with
 * the tab and no card waits for code of its own.
 */
const tools = lazily(async () => (await import('./tools/ToolsTab.tsx')).ToolsTab);
/**
 * TaskTab, not the TaskPage component of the same module, is what fits the panel props. One
 * component serves the tabs from bookkeeping to business plan that name it below, so going from
 * one of them to another changes the props but not the component type. State kept inside it would
 * outlive such a move unless the panel is drawn under a different key.
 */
const taskPage = lazily(async () => (await import('./practice/task-pages/TaskPage.tsx')).TaskTab);
/**
 * The props type is stated here, while the other loaders leave it to be inferred from their panel.
 * This panel has no entry of its own: it goes to panelBySolution together with taskPage, so that
 * the 'portfolio' tab can show either of them.
 */
const investPortfolio = lazily<TabPanelProps>(
  async () =>
    (await import('./invest/opportunities/InvestPortfolioPanel.tsx')).InvestPortfolioPanel,
);

/**
 * Which panel a tab shows. Its code is fetched when the tab is first opened, through `lazily`.
 */
export const TAB_PANELS: Record<WorkspaceTabId, TabPanel> = {
  chat,
  // What every work screen opens with comes along with it, and is drawn with it.
  workflows: WorkflowRunnerPanel,
  dashboard: lazily(
    async () =>
      (await import('./workflows/dashboard/WorkflowDashboardTab.tsx')).WorkflowDashboardTab,
  ),
  tools,
  documents: lazily(
    async () => (await import('./practice/documents/DocumentsPanel.tsx')).DocumentsPanel,
  ),
  tasks: lazily(async () => (await import('./practice/tasks/TasksTab.tsx')).TasksTab),
  approvals: lazily(
    async () => (await import('./workflows/approvals/ApprovalsPanel.tsx')).ApprovalsPanel,
  ),
  costs: lazily(async () => (await import('./commerce/costs/CostPanel.tsx')).CostPanel),
  scheduler: lazily(
    async () => (await import('./commerce/jobs/ScheduledJobsPanel.tsx')).ScheduledJobsPanel,
  ),
  designer: lazily(
    async () =>
      (await import('./workflows/designer/WorkflowDesignerPanel.tsx')).WorkflowDesignerPanel,
  ),
  efficiency: lazily(
    async () => (await import('./intelligence/efficiency/EfficiencyPanel.tsx')).EfficiencyPanel,
  ),
  automation: lazily(
    async () =>
      (await import('./intelligence/discovery/AutomationDiscoveryPanel.tsx'))
        .AutomationDiscoveryPanel,
  ),
  clients: lazily(
    async () => (await import('./practice/client-portal/ClientPortalPanel.tsx')).ClientPortalPanel,
  ),
  roi: lazily(
    async () => (await import('./practice/roi/EntrepreneurRoiPanel.tsx')).EntrepreneurRoiPanel,
  ),
  scout: lazily(async () => (await import('./commerce/scout/ScoutRadarPanel.tsx')).ScoutRadarPanel),
  account: lazily(async () => (await import('./practice/account/AccountPanel.tsx')).AccountPanel),
  pipeline: lazily(
    async () =>
      (await import('./commerce/sales-pipeline/SalesPipelineBoard.tsx')).SalesPipelineBoard,
  ),
  brands: lazily(
    async () => (await import('./commerce/brands/BrandLedgerPanel.tsx')).BrandLedgerPanel,
  ),
  'erp-sync': lazily(
    async () => (await import('./commerce/erp-sync/ErpSyncPanel.tsx')).ErpSyncPanel,
  ),
  today: lazily(async () => (await import('./practice/today/TodayTab.tsx')).TodayTab),
  bookkeeping: taskPage,
  invoices: taskPage,
  'tax-filing': taskPage,
  reports: taskPage,
  'tax-planning': taskPage,
  cases: taskPage,
  contracts: taskPage,
  'legal-docs': taskPage,
  billing: taskPage,
  employees: taskPage,
  payroll: taskPage,
  compliance: taskPage,
  disputes: taskPage,
  research: taskPage,
  portfolio: panelBySolution('portfolio', investPortfolio, taskPage),
  macro: taskPage,
  'invest-dashboard': lazily(
    async () =>
      (await import('./invest/results/InvestResultsDashboard.tsx')).InvestResultsDashboard,
  ),
  'opportunity-discovery': lazily(
    async () =>
      (await import('./invest/opportunities/OpportunityPoolPanel.tsx')).OpportunityPoolPanel,
  ),
  'interview-graph': lazily(
    async () => (await import('./invest/interviews/InterviewGraphPanel.tsx')).InterviewGraphPanel,
  ),
  'risk-signals': lazily(
    async () => (await import('./invest/signals/RiskValidationPanel.tsx')).RiskValidationPanel,
  ),
  'institution-signals': lazily(
    async () =>
      (await import('./invest/signals/InstitutionSignalsPanel.tsx')).InstitutionSignalsPanel,
  ),
  'compliance-pub': taskPage,
  'dispatch-dashboard': chat,
  'design-engine': lazily(
    async () => (await import('./knowledge/design-engine/DesignEnginePanel.tsx')).DesignEnginePanel,
  ),
  'knowledge-graph': lazily(
    async () => (await import('./knowledge/graph/KnowledgeGraphPanel.tsx')).KnowledgeGraphPanel,
  ),
  'knowledge-base': lazily(
    async () => (await import('./knowledge/base/KnowledgeBasePanel.tsx')).KnowledgeBasePanel,
  ),
  'business-plan': taskPage,
  consolidated: lazily(
    async () =>
      (await import('./corporate-finance/consolidated/ConsolidatedStatementsPanel.tsx'))
        .ConsolidatedStatementsPanel,
  ),
  'torva-export': lazily(
    async () =>
      (await import('./invest/reports/TorvaReportExportPanel.tsx')).TorvaReportExportPanel,
  ),
  'report-distill': lazily(
    async () => (await import('./invest/reports/ReportDistillPanel.tsx')).ReportDistillPanel,
  ),
  'distill-scheduler': lazily(
    async () =>
      (await import('./invest/distill-scheduler/DistillSchedulerPanel.tsx')).DistillSchedulerPanel,
  ),
  backtest: lazily(async () => (await import('./invest/backtest/BacktestPanel.tsx')).BacktestPanel),
  hitl: lazily(
    async () => (await import('./invest/decisions/HitlDecisionDesk.tsx')).HitlDecisionDesk,
  ),
  'ipo-prep': lazily(
    async () =>
      (await import('./corporate-finance/ipo-prep/IpoPrepWorkbench.tsx')).IpoPrepWorkbench,
  ),
  'audit-report': lazily(
    async () =>
      (await import('./corporate-finance/audit-report/AuditReportPanel.tsx')).AuditReportPanel,
  ),
  neeq: lazily(
    async () => (await import('./corporate-finance/neeq/NeeqServicesPanel.tsx')).NeeqServicesPanel,
  ),
};

/** Links in answers may name tabs that don't exist; they end up in the chat. */
export const panelOf = (tab: WorkspaceTabId): TabPanel =>
  Object.hasOwn(TAB_PANELS, tab) ? TAB_PANELS[tab] : chat;
