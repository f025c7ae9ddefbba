import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { WorkspaceNavStore } from './nav-store.ts';

/** The click that opens a tab. */
export const toTab = (tab: WorkspaceTabId) => (): void =>
  WorkspaceNavStore.getState().setActiveTab(tab);

/** The click that opens the chat and sends a question at once. */
export const toQuestion = (prompt: string, isNewMatter?: boolean) => (): void =>
  WorkspaceNavStore.getState().navigateToChat(prompt, isNewMatter);

/** The click that opens the tools at one of them. */
export const toTool = (toolId: string) => (): void =>
  WorkspaceNavStore.getState().navigateToTool(toolId);
