import { useLayoutEffect } from 'react';
import { useSolutionStore } from '#page/app/solution/solution-store.ts';
import { applySolutionTheme } from '#page/solutions/theme.ts';

/** A screen outside the work screen, in the colours of the current solution. */
export function useSolutionTheme(): void {
  const solutionId = useSolutionStore((state) => state.currentSolutionId);
  useLayoutEffect(() => applySolutionTheme(solutionId), [solutionId]);
}
