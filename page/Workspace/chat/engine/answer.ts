import { ConversationStore } from '../stores/conversation-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import type { ChatMessage, CutOffReason, OrchestrationState } from '../stores/records.ts';

export type Changes = Partial<Omit<ChatMessage, 'id'>>;

/** An answer's message while it is being written. Once it has ended, nothing changes it any more. */
export interface Answer {
  /** Text that arrives: the screen follows with the next frame, however many pieces that is. */
  write: (text: string) => void;
  /** What comes beside the text. */
  set: (changes: Changes) => void;
  /** Adds to what stands before the text. */
  introduce: (text: string) => void;
  /** The experts at work on it, as far as they were told. */
  team: () => OrchestrationState | undefined;
  /** Whether the one who speaks now has said nothing yet. */
  isEmpty: () => boolean;
  /** The speaker broke off and another one answers instead; until then the half answer stays. */
  startOver: () => void;
  finish: (changes?: Changes) => void;
  /** No more will come. What has come stays as half an answer; where nothing has, the message goes. */
  stop: (why: CutOffReason) => void;
  /** Nobody is left to answer: says why, below whatever came before. */
  giveUp: (reason: string, why: CutOffReason) => void;
}

const NO_EXTRAS: Changes = { sources: undefined, confidence: undefined };

/** An answer that is complete has no expert left at work on it, even if the service never said so. */
const finishedTeam = (team: OrchestrationState): OrchestrationState => ({
  ...team,
  active: false,
  experts: team.experts.map((expert) =>
    expert.status === 'error' ? expert : { ...expert, status: 'done' },
  ),
});

/** Writes the message `id`, in which `intro` stands before the text. */
export function openAnswer(id: string, begunWith: string): Answer {
  const { updateMessage, removeMessage } = ChatMessageStore.getState();
  let intro = begunWith;
  let content = intro;
  /** What the one before left behind, as long as it is still to be seen. */
  let half: string | undefined;
  let team: OrchestrationState | undefined;
  let frame: number | undefined;
  let over = false;

  const cancelFrame = (): void => {
    if (frame !== undefined) cancelAnimationFrame(frame);
    frame = undefined;
  };
  const show = (changes: Changes = {}): void => {
    cancelFrame();
    updateMessage(id, { ...(half !== undefined && NO_EXTRAS), content, ...changes });
    half = undefined;
  };
  const isEmpty = (): boolean => content === intro;
  /** Better the half answer than none. */
  const settle = (): void => {
    if (!isEmpty() || half === undefined) return;
    content = half;
    half = undefined;
  };
  const finish = (changes: Changes = {}): void => {
    if (over) return;
    settle();
    show({ ...(team && { orchestration: finishedTeam(team) }), ...changes, streaming: false });
    over = true;
  };
  /** Experts who were still at work are not shown as if they went on. */
  const breakOff = (cutOff: ChatMessage['cutOff']): void =>
    finish({ ...(team?.active && { orchestration: undefined }), ...(cutOff && { cutOff }) });
  const cutOffHere = (why: CutOffReason): ChatMessage['cutOff'] => {
    settle();
    return isEmpty() ? undefined : { at: content.length, why };
  };

  return {
    write: (text) => {
      if (over || !text) return;
      content += text;
      frame ??= requestAnimationFrame(() => show());
    },
    set: (changes) => {
      if (over) return;
      if (changes.orchestration) team = changes.orchestration;
      show(changes);
    },
    introduce: (text) => {
      if (over || !text) return;
      intro += text;
      content = intro;
      show();
    },
    team: () => team,
    isEmpty,
    startOver: () => {
      cancelFrame();
      half = content;
      content = intro;
      team = undefined;
      updateMessage(id, { content: half, orchestration: undefined });
    },
    finish,
    stop: (why) => {
      breakOff(cutOffHere(why));
      if (isEmpty()) removeMessage(id);
    },
    giveUp: (reason, why) => {
      const cutOff = cutOffHere(why);
      content = cutOff ? `${content}\n\n---\n\n${reason}` : reason;
      breakOff(cutOff);
    },
  };
}

/** Of these, a part is stored already. */
const halves = new Set<string>();

/** Stores the answer, if it is still there. One that is still arriving is stored as if the program ended now. */
export function persistAnswer(id: string, conversationId: string): ChatMessage | undefined {
  const message = ChatMessageStore.getState().findMessage(id);
  if (!message) return undefined;
  const { role, content, agentRole, sources, streaming } = message;
  const cutOff = streaming ? { at: content.length, why: 'closed' } : message.cutOff;
  if (streaming) halves.add(id);
  const record = {
    id,
    conversationId,
    role,
    content,
    ...(agentRole && { agentRole }),
    ...(sources && { sources: JSON.stringify(sources) }),
    ...(cutOff && { cutOff: JSON.stringify(cutOff) }),
  };
  ConversationStore.getState().persistMessage(record, halves.has(id));
  if (!streaming) halves.delete(id);
  return message;
}

const PERSIST_MS = 5000;

/** Stores an answer while it grows: the program may be killed. What this returns ends it. */
export function persistGrowing(id: string, conversationId: string, answer: Answer): () => void {
  let length = 0;
  const persist = (): void => {
    if (answer.isEmpty()) return;
    // A minimised window draws nothing, so that the message lags behind.
    if (document.hidden) answer.set({});
    const message = ChatMessageStore.getState().findMessage(id);
    if (!message?.streaming || message.content.length === length) return;
    length = message.content.length;
    persistAnswer(id, conversationId);
  };
  // Between two frames: a long answer takes some milliseconds.
  const timer = setInterval(() => requestIdleCallback(persist, { timeout: 1000 }), PERSIST_MS);
  return () => clearInterval(timer);
}

/** Whether an answer has something for the user besides its text. */
export const bringsMore = ({ workflowSuggestion, workflowInstance, localActions }: Changes) =>
  Boolean(workflowSuggestion ?? workflowInstance ?? localActions);

/** Ends an answer; one that says nothing and brings nothing is none. */
export function finishWith(extras: Changes, answer: Answer): void {
  if (answer.isEmpty() && !bringsMore(extras)) throw new Error('服务没有返回内容');
  answer.finish(extras);
}
