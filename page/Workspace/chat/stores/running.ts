import { ChatMessageStore } from './message-store.ts';

/** The answer under way. There is at most one: a new question ends the one before. */
let current: AbortController | undefined;

/** Ends the answer under way where it stands. The composer is free at once, whatever is still unwinding. */
export function stopAnswer(): void {
  current?.abort();
  current = undefined;
  ChatMessageStore.getState().setLoading(false);
}

/** The answer is given up when the signal says so: by the asker, by a new question or by leaving. */
export function beginAnswer(asker?: AbortSignal): AbortSignal {
  stopAnswer();
  current = new AbortController();
  ChatMessageStore.getState().setLoading(true);
  return asker ? AbortSignal.any([current.signal, asker]) : current.signal;
}
