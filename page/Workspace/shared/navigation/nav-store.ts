import { create } from 'zustand';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { onFreshStart, onUserChange } from '#page/session/fresh-start.ts';

/** Where a solution opens: its workflows, whether or not it lists them as a tab. */
export const OPENING_TAB: WorkspaceTabId = 'workflows';

/** The stock that the investment and watchlist panels work on. */
export interface SelectedStock {
  ticker: string;
  name: string;
  market: 'A' | 'HK' | 'US';
}

/** One that was chosen by its number alone has no other name. */
export const stockName = ({ name, ticker }: SelectedStock): string =>
  name && name !== ticker ? `${name}（${ticker}）` : ticker;

/** A workflow that the engine of an agent kind runs. */
interface EngineInstance {
  engine: string;
  instanceId: string;
}

/** What one panel leaves for the next; each is taken once. */
interface Intents {
  pendingPrompt: string | null;
  pendingWorkflowId: string | null;
  pendingScenarioId: string | null;
  pendingWorkflowContext: string | null;
  pendingDesignMarkdown: string | null;
  pendingInstance: EngineInstance | null;
}

export interface WorkspaceNav extends Intents {
  activeTab: WorkspaceTabId;
  /** The prompt begins a conversation of its own: what was said about one client stays out of the next one's. */
  isNewMatter: boolean;
  /** The tool that the tools tab shows. */
  activeTool: string | null;
  selectedStock: SelectedStock | null;

  setActiveTab: (tab: WorkspaceTabId) => void;
  navigateToChat: (prompt: string, isNewMatter?: boolean) => void;
  navigateToTool: (toolId: string) => void;
  openTool: (toolId: string) => void;
  closeTool: () => void;
  navigateToWorkflow: (workflowId: string, context?: string) => void;
  navigateToScenario: (scenarioId: string) => void;
  selectStockAndResearch: (stock: SelectedStock, workflowId?: string) => void;
  setSelectedStock: (stock: SelectedStock | null) => void;
  navigateToDesignEngine: (markdown: string) => void;
  navigateToInstance: (instance: EngineInstance) => void;

  /** Take these in an effect or a callback, never while rendering: a second render would find nothing. */
  consumePendingPrompt: () => string | null;
  consumePendingWorkflowId: () => string | null;
  consumePendingScenarioId: () => string | null;
  consumePendingWorkflowContext: () => string | null;
  consumePendingDesignMarkdown: () => string | null;
  consumePendingInstance: () => EngineInstance | null;

  /** Drops what was meant for another solution or another user. */
  clearIntents: () => void;
}

const NO_INTENTS: Intents = {
  pendingPrompt: null,
  pendingWorkflowId: null,
  pendingScenarioId: null,
  pendingWorkflowContext: null,
  pendingDesignMarkdown: null,
  pendingInstance: null,
};

/**
 * The one place that says which tab is open and what the panels hand to each other.
 * A component reads it with `useStore(WorkspaceNavStore, (nav) => nav.activeTab)`.
 */
export const WorkspaceNavStore = create<WorkspaceNav>()((set, get) => {
  const take =
    <Field extends keyof Intents>(field: Field) =>
    (): Intents[Field] => {
      const value = get()[field];
      if (value) set({ [field]: null });
      return value;
    };

  return {
    ...NO_INTENTS,
    activeTab: OPENING_TAB,
    isNewMatter: false,
    activeTool: null,
    selectedStock: null,

    setActiveTab: (activeTab) => set({ activeTab }),
    navigateToChat: (pendingPrompt, isNewMatter = false) =>
      set({ activeTab: 'chat', pendingPrompt, isNewMatter }),
    navigateToTool: (activeTool) => set({ activeTab: 'tools', activeTool }),
    openTool: (activeTool) => set({ activeTool }),
    closeTool: () => set({ activeTool: null }),
    navigateToWorkflow: (pendingWorkflowId, context) =>
      set({
        activeTab: 'workflows',
        pendingWorkflowId,
        pendingScenarioId: null,
        pendingWorkflowContext: context ?? null,
      }),
    navigateToScenario: (pendingScenarioId) =>
      set({ activeTab: 'workflows', pendingScenarioId, pendingWorkflowId: null }),
    selectStockAndResearch: (selectedStock, workflowId = 'stock_screening') =>
      set({
        selectedStock,
        activeTab: 'workflows',
        pendingWorkflowId: workflowId,
        pendingScenarioId: null,
      }),
    setSelectedStock: (selectedStock) => set({ selectedStock }),
    navigateToDesignEngine: (pendingDesignMarkdown) =>
      set({ activeTab: 'design-engine', pendingDesignMarkdown }),
    navigateToInstance: (pendingInstance) => set({ activeTab: 'dashboard', pendingInstance }),

    consumePendingPrompt: take('pendingPrompt'),
    consumePendingWorkflowId: take('pendingWorkflowId'),
    consumePendingScenarioId: take('pendingScenarioId'),
    consumePendingWorkflowContext: take('pendingWorkflowContext'),
    consumePendingDesignMarkdown: take('pendingDesignMarkdown'),
    consumePendingInstance: take('pendingInstance'),

    // A tool or a stock of one solution means nothing in the next, nor to the next user.
    clearIntents: () => set({ ...NO_INTENTS, activeTool: null, selectedStock: null }),
  };
});

onFreshStart(() => WorkspaceNavStore.getState().clearIntents());
onUserChange(() => WorkspaceNavStore.getState().setActiveTab(OPENING_TAB));
