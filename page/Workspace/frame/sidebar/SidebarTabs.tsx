import { useNavigate } from 'react-router';
import { useStore } from 'zustand';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { NavItem } from '#page/ui/actions/NavItem.tsx';
import { useAdaptiveUIStore } from '../../learning/adaptive-store.ts';
import { WorkspaceNavStore } from '../../nav-store.ts';
import { sidebarTabs } from '../tab-lists.ts';
import { getTabMeta } from '../tab-meta.ts';
import type { SidebarPart } from './part.ts';

/** From here these two open screens of their own. */
const SCREENS: Partial<Record<WorkspaceTabId, string>> = {
  scheduler: '/schedules',
  'dispatch-dashboard': '/dispatch/dashboard',
};

export function SidebarTabs({ solution, compact }: SidebarPart) {
  const navigate = useNavigate();
  const { activeTab, setActiveTab } = useStore(WorkspaceNavStore);
  const { tabOrder, trackTabSwitch } = useAdaptiveUIStore();

  const open = (tab: WorkspaceTabId) => {
    const screen = SCREENS[tab];
    if (screen) {
      void navigate(screen);
      return;
    }
    setActiveTab(tab);
    void trackTabSwitch(solution.id, tab);
  };

  return (
    <ul className="min-h-0 flex-1 overflow-y-auto p-2">
      {sidebarTabs(solution, tabOrder).map((tab) => (
        <li key={tab}>
          <NavItem
            {...getTabMeta(tab, solution.id)}
            current={tab === activeTab}
            compact={compact}
            onClick={() => open(tab)}
          />
        </li>
      ))}
    </ul>
  );
}
