import type { StoreApi } from 'zustand';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';

/** Begins the names of what this window holds of one user. */
const TYPED = 'kiv-typed/';
const OWNER = `${TYPED}user`;

/** What this window holds of another user ends here. */
function claim(): void {
  const user = String(currentAccount());
  if (sessionStorage.getItem(OWNER) === user) return;
  for (const key of Object.keys(sessionStorage))
    if (key.startsWith(TYPED)) sessionStorage.removeItem(key);
  sessionStorage.setItem(OWNER, user);
}

/**
 * Has part of a store outlive a reload of the page (F5, or a crash) in the same window, for the same user. It is plain
 * data without secrets, and means the same when the rest is gone: what was typed, never a run or a file. To be called
 * after the store's own reset is registered. What counts in one solution only has a name that tells which.
 */
export function outliveReload<State extends object>(
  name: string | (() => string),
  store: Pick<StoreApi<State>, 'setState' | 'subscribe'>,
  partOf: (state: State) => Partial<State>,
): void {
  const key = () => TYPED + (typeof name === 'string' ? name : name());
  function begin(): void {
    if (!useAuthStore.getState().user) return;
    stop();
    claim();
    const found = sessionStorage.getItem(key());
    if (found) store.setState(JSON.parse(found) as Partial<State>);
    store.subscribe((state) => {
      if (!useAuthStore.getState().user) return;
      claim();
      try {
        sessionStorage.setItem(key(), JSON.stringify(partOf(state)));
      } catch (error) {
        // More than it takes: all is still there, but only until the page is loaded again. Older texts, which may have
        // been sent since, don't come back in its place.
        sessionStorage.removeItem(key());
        console.warn('[Typed]', error);
      }
    });
  }
  const stop = useAuthStore.subscribe(begin);
  begin();
}
