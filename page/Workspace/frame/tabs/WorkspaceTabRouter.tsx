import { createElement } from 'react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { panelOf } from '../../tabs.ts';

export function WorkspaceTabRouter({ tab }: { tab: WorkspaceTabId }) {
  const solution = useSolutionStore((state) => state.currentSolution());
  return solution ? createElement(panelOf(tab), { solution, tab }) : null;
}
