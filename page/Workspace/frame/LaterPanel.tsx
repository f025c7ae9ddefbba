/*
 * Fills a panel's place with the tab's own icon and label and a line that it isn't open yet, in
 * traditional or simplified characters depending on the solution.
 */
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { TabPanelProps } from '../shared/panel-props.ts';
import { getTabMeta } from './tab-meta.ts';
import { isTraditional } from './texts.ts';

/** Holds the place of a panel that isn't there yet. */
export function LaterPanel({ solution, tab }: TabPanelProps) {
  const { icon, label } = getTabMeta(tab, solution.id);
  return (
    <div className="m-auto">
      <EmptyState
        icon={icon}
        title={`${label}${isTraditional(solution.id) ? '尚未開放' : '尚未开放'}`}
      />
    </div>
  );
}
