import type { StoreApi } from 'zustand';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { currentUser } from './fresh-start.ts';

const KEY = 'kiv-typed';

interface Typed {
  user: unknown;
  /** By the name of their store. */
  parts: Record<string, object>;
}

function readTyped(): Typed | undefined {
  try {
    return JSON.parse(sessionStorage.getItem(KEY) ?? '') as Typed;
  } catch {
    return undefined;
  }
}

let typed = readTyped();

/** What this window holds of the present user. Another's ends here. */
function own(): Typed {
  const user = currentUser();
  if (typed?.user === user) return typed!;
  sessionStorage.removeItem(KEY);
  return (typed = { user, parts: {} });
}

/**
 * Has part of a store outlive a reload of the page (F5, or a crash) in the same window, for the same user. It is plain
 * data without secrets, and means the same when the rest is gone: what was typed, never a run or a file. To be called
 * after the store's own reset is registered.
 */
export function outliveReload<State extends object>(
  name: string,
  store: Pick<StoreApi<State>, 'setState' | 'subscribe'>,
  partOf: (state: State) => Partial<State>,
): void {
  function begin(): void {
    if (currentUser() === undefined) return;
    stop();
    const found = own().parts[name] as Partial<State> | undefined;
    if (found) store.setState(found);
    store.subscribe((state) => {
      if (currentUser() === undefined) return;
      own().parts[name] = partOf(state);
      try {
        sessionStorage.setItem(KEY, JSON.stringify(typed));
      } catch (error) {
        // More than it takes: all is still there, but only until the page is loaded again.
        console.warn('[Typed]', error);
      }
    });
  }
  const stop = useAuthStore.subscribe(begin);
  begin();
}
