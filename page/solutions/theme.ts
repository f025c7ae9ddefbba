/*
 * Writes a solution's colours as custom properties on the root element and marks it with the
 * solution's id.
 */
import { getSolution } from './catalogue.ts';
import type { SolutionTheme } from './records.ts';

const DEFAULT_THEME: SolutionTheme = { primary: '217 91% 60%', accent: '217 91% 60%' };

function paint({ primary, accent, sidebarBg }: SolutionTheme): void {
  const { style } = document.documentElement;
  style.setProperty('--primary', primary);
  style.setProperty('--ring', primary);
  style.setProperty('--accent', accent);
  // Without the removal, the sidebar colour of the solution before would stay.
  if (sidebarBg) style.setProperty('--card', sidebarBg);
  else style.removeProperty('--card');
}

/** Paints the page in a solution's colours; the answer puts the standard ones back. */
export function applySolutionTheme(solutionId?: string | null): () => void {
  const root = document.documentElement;
  // No id, an unknown id and a solution without a theme all end at the standard colours.
  paint((solutionId && getSolution(solutionId)?.theme) || DEFAULT_THEME);
  root.dataset['solution'] = solutionId ?? '';
  // Restores the standard, not the earlier theme, so run it before applying the next one; later,
  // it would wipe that one out.
  return () => {
    paint(DEFAULT_THEME);
    delete root.dataset['solution'];
  };
}
