import { useSolutionStore } from '#page/session/solution-store.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { resetQueries } from '#page/service/queries/query.ts';

/** The signed-in user's id; undefined when there is none. */
export const currentUser = () => {
  const { user } = useAuthStore.getState();
  return user?.userId ?? user?.account ?? user?.email;
};

/** What comes in anew. With another user, usually another solution comes too. */
type Fresh = 'user' | 'solution' | 'backup';

const listeners = new Set<(fresh: Fresh) => void>([resetQueries]);
let user = currentUser();
let solution = useSolutionStore.getState().solutionId;

/** Also for a restored backup: the conversation on the screen may not be in it. */
export function startFresh(fresh: Fresh = 'backup'): void {
  for (const reset of listeners) reset(fresh);
}

function check(): void {
  const nextUser = currentUser();
  // While the user is choosing there is no solution; coming back to the same one changes nothing.
  const nextSolution = useSolutionStore.getState().solutionId ?? solution;
  if (nextUser === user && nextSolution === solution) return;
  const fresh = nextUser === user ? 'solution' : 'user';
  user = nextUser;
  solution = nextSolution;
  startFresh(fresh);
}

useAuthStore.subscribe(check);
useSolutionStore.subscribe(check);

/**
 * Has `reset` called whenever another user or another solution comes in. Whatever a store keeps of
 * the work so far (a conversation, an open socket, a prompt under way) ends there.
 */
export function onFreshStart(reset: (fresh: Fresh) => void): () => void {
  listeners.add(reset);
  return () => void listeners.delete(reset);
}

/**
 * Has `reset` called when another user signs in, for what outlives a change of solution. A user whose
 * sign-in has expired finds it again.
 */
export function onUserChange(reset: () => void): void {
  let last = currentAccount();
  useAuthStore.subscribe(() => {
    const next = currentAccount();
    if (next === last) return;
    last = next;
    reset();
  });
}
