import type { SolutionDefinition } from '#page/solutions/records.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';

/** What every panel is given; most need only part of it, or nothing. */
export interface TabPanelProps {
  solution: SolutionDefinition;
  tab: WorkspaceTabId;
}
