import { useSolutionStore } from '#page/app/solution-store.ts';
import { useAuthStore } from '#page/service/auth-store.ts';

const currentUser = () => {
  const { user } = useAuthStore.getState();
  return user?.userId ?? user?.email;
};

const forgetters = new Set<() => void>();
let user = currentUser();
let solution = useSolutionStore.getState().solutionId;

/** Also for a restored backup: the conversation on the screen may not be in it. */
export function startFresh(): void {
  for (const forget of forgetters) forget();
}

function check(): void {
  const nextUser = currentUser();
  // While the user is choosing there is no solution; coming back to the same one changes nothing.
  const nextSolution = useSolutionStore.getState().solutionId ?? solution;
  if (nextUser === user && nextSolution === solution) return;
  user = nextUser;
  solution = nextSolution;
  startFresh();
}

useAuthStore.subscribe(check);
useSolutionStore.subscribe(check);

/**
 * Has `forget` called whenever another user or another solution comes in. Whatever a store keeps of
 * the work so far (a conversation, an open socket, a prompt under way) ends there.
 */
export function onFreshStart(forget: () => void): () => void {
  forgetters.add(forget);
  return () => void forgetters.delete(forget);
}
