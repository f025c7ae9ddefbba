import type { ZideverBridge } from '#bridge/index.ts';

const KEY = 'lastSolutionId';

/** In the back end's session file; only without it, or when it fails, in the page's own storage. */
function inSession(
  ask: (session: ZideverBridge['session']) => Promise<unknown>,
  here: () => void,
): void {
  try {
    const session = globalThis.zideverBridge?.session;
    if (session) ask(session).catch(here);
    else here();
  } catch {
    here();
  }
}

export const persistLastSolutionId = (id: string): void =>
  inSession(
    (session) => session.set(KEY, id),
    () => localStorage.setItem(KEY, id),
  );

/** The page's own copy goes too: it may be left from a time when the back end failed. */
export function forgetLastSolutionId(): void {
  localStorage.removeItem(KEY);
  inSession(
    (session) => session.remove(KEY),
    () => undefined,
  );
}

/** What the page's own storage holds: known at once, before the back end has answered. */
export const lastSolutionIdHere = (): string | null => localStorage.getItem(KEY) || null;

export async function readLastSolutionId(): Promise<string | null> {
  try {
    const saved = await globalThis.zideverBridge?.session.get(KEY);
    if (typeof saved === 'string' && saved) return saved;
  } catch {
    // The page's own copy answers instead.
  }
  return lastSolutionIdHere();
}
