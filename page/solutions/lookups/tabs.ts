import type { SolutionDefinition } from '../records.ts';
import type { WorkspaceTabId } from '../tab-ids.ts';

/** Whether the tab belongs to the solution itself; a link opens it in any other too. */
export const hasTab = (solution: SolutionDefinition, tab: WorkspaceTabId): boolean =>
  solution.enabledTabs?.includes(tab) ?? false;
