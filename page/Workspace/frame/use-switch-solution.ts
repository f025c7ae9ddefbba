import { useNavigate } from 'react-router';
import { useSolutionStore } from '#page/session/solution-store.ts';

/** Gives up the current solution and lets the user pick another, or come back. */
export function useSwitchSolution(): () => void {
  const navigate = useNavigate();
  return () => {
    const { solutionId, clearSolution } = useSolutionStore.getState();
    clearSolution();
    void navigate('/pick', { replace: true, state: { cameFrom: solutionId } });
  };
}
