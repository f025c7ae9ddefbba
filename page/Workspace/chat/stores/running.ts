import { ChatMessageStore } from './message-store.ts';

/** The answer under way. There is at most one: a new question ends the one before. */
let current: AbortController | undefined;

/** Ends the answer under way where it stands. The composer is free at once, whatever is still unwinding. */
export function stopAnswer(): void {
  current?.abort();
  current = undefined;
  ChatMessageStore.getState().setLoading(false);
}

// Closing the window or loading the page anew in the middle of an answer keeps what there is of it. Of a page that is
// loaded anew the back end hears nothing any more once it is hidden.
for (const leaving of ['beforeunload', 'pagehide']) {
  globalThis.addEventListener(leaving, stopAnswer);
}

/** Opens the way for a new answer. Its signal says when nobody waits for it any more. */
export function beginAnswer(callerSignal?: AbortSignal): { signal: AbortSignal; end: () => void } {
  const mine = new AbortController();
  current = mine;
  ChatMessageStore.getState().setLoading(true);
  return {
    signal: callerSignal ? AbortSignal.any([mine.signal, callerSignal]) : mine.signal,
    end: () => {
      if (current !== mine) return;
      current = undefined;
      ChatMessageStore.getState().setLoading(false);
    },
  };
}
