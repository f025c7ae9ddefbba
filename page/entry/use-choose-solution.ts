import { useNavigate } from 'react-router';
import { useSolutionStore } from '#page/session/solution-store.ts';

/** Every way of choosing a solution ends here: the work screen takes the place of the present one. */
export function useChooseSolution(): (id: string) => void {
  const navigate = useNavigate();
  return (id) => {
    useSolutionStore.getState().setSolution(id);
    void navigate('/', { replace: true });
  };
}
