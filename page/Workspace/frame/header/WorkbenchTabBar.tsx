import { Ellipsis } from 'lucide-react';
import { useEffect, useRef } from 'react';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { ScrollRow } from '#page/ui/layout/ScrollRow.tsx';
import { ListBox } from '#page/ui/overlays/ListBox.tsx';
import { OPENING_TAB } from '#page/Workspace/shared/navigation/nav-store.ts';
import { useRunNews } from '#page/Workspace/workflows/runs/status.ts';
import { getTabMeta } from '../tabs/tab-meta.ts';

/** So many tabs stand in the bar; the others are in its menu. */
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
  const tabs = enabledTabs.map((id) => ({
    id,
    ...getTabMeta(id, solutionId),
    state: id === OPENING_TAB ? news : undefined,
  }));
  const more = tabs.slice(VISIBLE_TAB_COUNT);
  const hidden = more.find((tab) => tab.id === activeTab);

  const bar = useRef<HTMLDivElement>(null);
  const place = enabledTabs.indexOf(activeTab);
  useEffect(() => {
    // The open tab may stand outside the row: it was opened elsewhere, or the row has become narrower.
    const row = bar.current;
    const tab = row?.querySelectorAll('[role=tab]')[place];
    if (!row || !tab) return undefined;
    const observer = new ResizeObserver(() =>
      tab.scrollIntoView({ block: 'nearest', inline: 'nearest' }),
    );
    observer.observe(row);
    return () => observer.disconnect();
  }, [place]);

  return (
    <>
      <div ref={bar} className="flex min-w-0">
        <ScrollRow>
          <Tabs
            look="filled"
            label="workbench-tabs"
            tabs={tabs.slice(0, VISIBLE_TAB_COUNT)}
            value={activeTab}
            onChange={onTabChange}
          />
        </ScrollRow>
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
