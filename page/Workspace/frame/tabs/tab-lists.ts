import type { SolutionDefinition } from '#page/solutions/records.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';

type Solution = Pick<SolutionDefinition, 'enabledTabs' | 'hasAllTabs'>;

function tabsWith(
  { enabledTabs = [], hasAllTabs }: Solution,
  always: WorkspaceTabId[],
  forEveryTrade: WorkspaceTabId[],
): WorkspaceTabId[] {
  const added = hasAllTabs ? always : [...always, ...forEveryTrade];
  return [...new Set([...enabledTabs, ...added])];
}

/** The tabs of the header. */
export const workScreenTabs = (solution: Solution): WorkspaceTabId[] =>
  tabsWith(
    solution,
    ['approvals', 'account', 'knowledge-base'],
    ['costs', 'efficiency', 'automation', 'clients', 'roi', 'scout', 'pipeline'],
  );

/** The tabs of the sidebar, which follow what the user opens most. */
export function sidebarTabs(solution: Solution, learned: string[] | null): WorkspaceTabId[] {
  const tabs = tabsWith(solution, ['approvals'], ['costs', 'efficiency']);
  if (!tabs.includes('design-engine')) tabs.push('design-engine');
  if (!learned?.length) return tabs;
  const place = new Map(learned.map((tab, index) => [tab, index]));
  return tabs.toSorted((a, b) => (place.get(a) ?? 999) - (place.get(b) ?? 999));
}

/** Whether the solution offers the tab anywhere. */
export const offersTab = (solution: Solution, tab: WorkspaceTabId): boolean =>
  workScreenTabs(solution).includes(tab) || sidebarTabs(solution, null).includes(tab);

/** The expert is in sight already in the chat, and the day's list needs the room. */
export const showsAskExpert = (tab: string): boolean => tab !== 'chat' && tab !== 'today';
