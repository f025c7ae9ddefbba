import type { SolutionDefinition } from '#page/solutions/records.ts';
import type { sidebarTexts } from './texts.ts';

/** What every part of the sidebar is given. */
export interface SidebarPart {
  solution: SolutionDefinition;
  texts: ReturnType<typeof sidebarTexts>;
  /** Icons only. */
  compact: boolean;
}
