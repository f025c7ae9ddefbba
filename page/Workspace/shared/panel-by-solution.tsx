import type { Lazy } from '#page/ui/states/lazily.tsx';
import type { TabPanelProps } from './panel-props.ts';

type Panel = Lazy<TabPanelProps>;

/** For a tab under which one solution has a panel of its own. */
export const panelBySolution = (solutionId: string, Own: Panel, Usual: Panel): Panel =>
  Object.assign(
    (props: TabPanelProps) =>
      props.solution.id === solutionId ? <Own {...props} /> : <Usual {...props} />,
    { preload: () => Promise.all([Own.preload(), Usual.preload()]) },
  );
