import { setMaxListeners } from 'node:events';
import type { DispatchConfig } from '#bridge/automation/dispatch.ts';

export function newSession(): AbortController {
  const session = new AbortController();
  // Each request under way listens, and there is no limit to them.
  setMaxListeners(0, session.signal);
  return session;
}

/** What belongs to the signed-in user. */
export const user = {
  config: undefined as DispatchConfig | undefined,
  /** Aborted and replaced at sign-out: what was under way for this user never reaches the next. */
  session: newSession(),
};

/** The hub's close code for a token that it refuses. */
export const TOKEN_REFUSED = 4001;
