import { useEffect } from 'react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { sidebarTexts } from './texts.ts';
import { SidebarFooter } from './SidebarFooter.tsx';
import { SidebarHead } from './SidebarHead.tsx';
import { SidebarTabs } from './SidebarTabs.tsx';
import { StaffList } from './StaffList.tsx';

/** Below this width the open sidebar would hide the panel, so it makes itself small. */
const SIDEBAR_COLLAPSE_WIDTH = 768;

function collapseWhenNarrow(): void {
  const { sidebarExpanded, toggleSidebar } = useSolutionStore.getState();
  if (sidebarExpanded && window.innerWidth < SIDEBAR_COLLAPSE_WIDTH) toggleSidebar();
}

export function WorkspaceSidebar() {
  const solution = useSolutionStore((state) => state.currentSolution());
  const expanded = useSolutionStore((state) => state.sidebarExpanded);

  useEffect(() => {
    collapseWhenNarrow();
    window.addEventListener('resize', collapseWhenNarrow);
    return () => window.removeEventListener('resize', collapseWhenNarrow);
  }, []);

  if (!solution) return null;
  const texts = sidebarTexts(solution.id);
  const parts = { solution, texts, compact: !expanded };
  return (
    <nav
      aria-label={texts.navLabel}
      className={`absolute inset-y-0 left-0 z-30 flex flex-col divide-y divide-line border-r border-line bg-surface ${expanded ? 'w-64' : 'w-16'}`}
    >
      <SidebarHead {...parts} />
      {expanded && <StaffList agents={solution.agents} />}
      <SidebarTabs {...parts} />
      <SidebarFooter {...parts} />
    </nav>
  );
}
