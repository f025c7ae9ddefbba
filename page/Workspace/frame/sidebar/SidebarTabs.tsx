import { useEffect, useRef } from 'react';
import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { NavItem } from '#page/ui/actions/NavItem.tsx';
import { useAdaptiveUIStore } from '#page/Workspace/shared/learning/adaptive-store.ts';
import { OPENING_TAB, WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { useRunNews } from '#page/Workspace/workflows/runs/status.ts';
import { sidebarTabs } from '../tabs/tab-lists.ts';
import { getTabMeta } from '../tabs/tab-meta.ts';
import type { SidebarPart } from './part.ts';

/** From here these two open screens of their own. */
const SCREENS: Partial<Record<WorkspaceTabId, string>> = {
  scheduler: '/schedules',
  'dispatch-dashboard': '/dispatch/dashboard',
};

export function SidebarTabs({ solution, compact }: SidebarPart) {
  const navigate = useNavigate();
  const { activeTab, setActiveTab } = useStore(WorkspaceNavStore);
  const news = useRunNews(solution.id);
  const { tabOrder, usageLoaded, trackTabSwitch } = useAdaptiveUIStore();

  const open = (tab: WorkspaceTabId) => {
    const screen = SCREENS[tab];
    if (screen) {
      void navigate(screen);
      return;
    }
    setActiveTab(tab);
    void trackTabSwitch(solution.id, tab);
  };

  const list = useRef<HTMLUListElement>(null);
  const tabs = sidebarTabs(solution, tabOrder);
  const place = tabs.indexOf(activeTab);
  useEffect(() => {
    list.current?.children[place]?.scrollIntoView({ block: 'nearest' });
  }, [place]);

  return (
    // Until the learnt order is known: entries that change places would be pressed by mistake.
    <div className={`flex min-h-0 flex-1 ${usageLoaded ? '' : 'invisible'}`}>
      {/* When the order is learnt anew, the list must not follow an entry that has moved. */}
      <ul ref={list} className="min-w-0 flex-1 scroll-column p-2 [overflow-anchor:none]">
        {tabs.map((tab) => (
          <li key={tab}>
            <NavItem
              {...getTabMeta(tab, solution.id)}
              current={tab === activeTab}
              compact={compact}
              state={tab === OPENING_TAB ? news : undefined}
              onClick={() => open(tab)}
            />
          </li>
        ))}
      </ul>
    </div>
  );
}
