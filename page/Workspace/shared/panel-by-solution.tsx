import { hasTab } from '#page/solutions/lookups/tabs.ts';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import type { Lazy } from '#page/ui/states/lazily.tsx';
import type { TabPanelProps } from './panel-props.ts';

type Panel = Lazy<TabPanelProps>;

/** For a tab that has a panel of its own in the solution to which it belongs. */
export const panelBySolution = (tab: WorkspaceTabId, Own: Panel, Usual: Panel): Panel =>
  Object.assign(
    (props: TabPanelProps) =>
      hasTab(props.solution, tab) ? <Own {...props} /> : <Usual {...props} />,
    { preload: () => Promise.all([Own.preload(), Usual.preload()]) },
  );
