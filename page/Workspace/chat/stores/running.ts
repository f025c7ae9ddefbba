import { ChatMessageStore } from './message-store.ts';
import type { ChatMessage, CutOffReason } from './records.ts';

/** The answers under way, by their message. A conversation has at most one: a new question ends the one before. */
const running = new Map<string, AbortController>();

/** The composer waits for the answer of the conversation on the screen, and for no other. */
export function showLoading(): void {
  const { messages, setLoading } = ChatMessageStore.getState();
  setLoading(running.size > 0 && messages.some(({ id }) => running.has(id)));
}

/** Ends the answer under way among these messages where it stands. */
export function stopAnswer(messages: ChatMessage[], why: CutOffReason): void {
  for (const { id } of messages) running.get(id)?.abort(why);
}

export function stopAllAnswers(why: CutOffReason): void {
  for (const answer of running.values()) answer.abort(why);
}

const isReason = (reason: unknown): reason is CutOffReason => typeof reason === 'string';
/** Whoever asked may stop too, and gives no reason. */
export const reasonOf = ({ reason }: AbortSignal): CutOffReason =>
  isReason(reason) ? reason : 'stopped';

// Closing the window or loading the page anew in the middle of an answer keeps what there is of it. Of a page that is
// loaded anew the back end hears nothing any more once it is hidden.
for (const leaving of ['beforeunload', 'pagehide']) {
  globalThis.addEventListener(leaving, (event) => {
    // The user is being asked first.
    if (!event.defaultPrevented) stopAllAnswers('closed');
  });
}

/** Opens the way for the answer in this message. Its signal says when nobody waits for it any more, and why. */
export function beginAnswer(
  messageId: string,
  callerSignal?: AbortSignal,
): { signal: AbortSignal; end: () => void } {
  const mine = new AbortController();
  running.set(messageId, mine);
  showLoading();
  return {
    signal: callerSignal ? AbortSignal.any([mine.signal, callerSignal]) : mine.signal,
    end: () => {
      if (running.delete(messageId)) showLoading();
    },
  };
}
