import { useLayoutEffect } from 'react';
import { applySolutionTheme } from '../solutions/theme.ts';
import { useSolutionStore } from './solution-store.ts';

/** A screen outside the work screen, in the colours of the current solution. */
export function useSolutionTheme(): void {
  const solutionId = useSolutionStore((state) => state.currentSolutionId);
  useLayoutEffect(() => applySolutionTheme(solutionId), [solutionId]);
}
