import type { TabPanelProps } from '../tabs.ts';
import { getTabMeta } from './tab-meta.ts';
import { isTraditional } from './texts.ts';

/** Holds the place of a panel that isn't there yet. */
export function LaterPanel({ solution, tab }: TabPanelProps) {
  return (
    <p className="grid h-full place-items-center p-6 text-muted">
      {`${getTabMeta(tab, solution.id).label}${isTraditional(solution.id) ? '尚未開放' : '尚未开放'}`}
    </p>
  );
}
