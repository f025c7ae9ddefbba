/*
 * Splits a solution's tabs between a bar and a menu behind it. `enabledTabs` sets the order; the
 * first `count` tabs show in the bar and the rest are offered in the menu. Both report a choice
 * through the same `onTabChange`, and the active tab is the caller's state.
 */
import { Ellipsis } from 'lucide-react';
import { useRef } from 'react';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { useFitting } from '#page/ui/layout/use-fitting.ts';
import { ListBox } from '#page/ui/overlays/ListBox.tsx';
import { OPENING_TAB } from '#page/Workspace/shared/navigation/nav-store.ts';
import { useRunNews } from '#page/Workspace/workflows/runs/status.ts';
import { getTabMeta } from '../tabs/tab-meta.ts';

/** At most so many tabs stand in the bar; the others are in its menu. */
const VISIBLE_TAB_COUNT = 8;

interface WorkbenchTabBarProps {
  activeTab: WorkspaceTabId;
  enabledTabs: WorkspaceTabId[];
  solutionId: string;
  onTabChange: (tab: WorkspaceTabId) => void;
}

export function WorkbenchTabBar(props: WorkbenchTabBarProps) {
  const { activeTab, enabledTabs, solutionId, onTabChange } = props;
  const news = useRunNews(solutionId);
  // Only the opening tab carries the run news, whichever part of the bar it lands in.
  const tabs = enabledTabs.map((id) => ({
    id,
    ...getTabMeta(id, solutionId),
    state: id === OPENING_TAB ? news : undefined,
  }));
  const bar = useRef<HTMLDivElement>(null);
  // Tabs beyond `count` stay in the bar's list, marked hidden. With ten tabs and a `count` of 6,
  // the bar gets eight with the last two hidden, and the menu offers the last four.
  const inBar = tabs.slice(0, VISIBLE_TAB_COUNT);
  const count = useFitting(bar, '[role=tab]');
  const more = tabs.slice(count);
  // Set only when the active tab is in the menu. Its label then stands on the menu button, which
  // also counts as pressed; otherwise `aria-pressed` is left off.
  const hidden = more.find((tab) => tab.id === activeTab);

  return (
    <>
      {/* One line of a row that wraps, with room for the focus ring: no tab is ever cut. */}
      <div ref={bar} className="-m-1 h-10 min-w-0 overflow-clip p-1">
        <Tabs
          look="filled"
          label="workbench-tabs"
          tabs={inBar.map((tab, index) => ({ ...tab, hidden: index >= count }))}
          value={activeTab}
          onChange={onTabChange}
        />
      </div>
      {more.length > 0 && (
        <span className="ml-3 flex">
          <ListBox label="more-tabs" options={more} value={activeTab} onChange={onTabChange}>
            <Button look="quiet" aria-label="more-tabs" aria-pressed={hidden && true}>
              <Ellipsis aria-hidden />
              {hidden?.label}
            </Button>
          </ListBox>
        </span>
      )}
    </>
  );
}
