import { create } from 'zustand';
import type { ChatMessage, NewChatMessage } from './records.ts';

interface ChatMessages {
  /** The conversation on the screen, oldest first. */
  messages: ChatMessage[];
  /** A question is being answered; the next one has to wait. */
  isLoading: boolean;

  addMessage: (message: NewChatMessage) => string;
  /** Stored messages come in one piece, before whatever was written while they were read. */
  addEarlier: (messages: NewChatMessage[]) => void;
  updateMessage: (id: string, changes: Partial<Omit<ChatMessage, 'id'>>) => void;
  /** A note below a finished answer. */
  appendToMessage: (id: string, text: string) => void;
  removeMessage: (id: string) => void;
  /** By conversation: those that were left with more than is stored. What is under way goes on there. */
  aside: Map<string, ChatMessage[]>;
  /** Wherever it is. */
  findMessage: (id: string) => ChatMessage | undefined;
  setLoading: (isLoading: boolean) => void;
  clearMessages: () => void;
  /** Clears the screen. A conversation with more than is stored is kept as it stands, for `takeBack`. */
  putAside: (conversationId: string | null) => void;
  /** Shows a conversation as it stands by now. False when it wasn't put aside: then the database has all of it. */
  takeBack: (conversationId: string) => boolean;
}

let count = 0;

function named(message: NewChatMessage): ChatMessage {
  count += 1;
  return { ...message, id: `msg-${Date.now()}-${count}` };
}

/** An answer that is arriving, or actions: the database has neither their buttons nor their results. */
const isMoreThanStored = ({ streaming, localActions }: ChatMessage): boolean =>
  streaming === true || Boolean(localActions?.length);

export const ChatMessageStore = create<ChatMessages>()((set, get) => {
  const aside = new Map<string, ChatMessage[]>();

  /** Changes the messages of the conversation that has this one, on the screen or not. */
  const changeAround = (
    id: string,
    changed: (messages: ChatMessage[], at: number) => ChatMessage[],
  ): void => {
    // What changes is nearly always the newest.
    const placeIn = (messages: ChatMessage[]) => messages.findLastIndex((one) => one.id === id);
    const at = placeIn(get().messages);
    if (at !== -1) {
      set({ messages: changed(get().messages, at) });
      return;
    }
    for (const [conversation, messages] of aside) {
      const place = placeIn(messages);
      if (place !== -1) aside.set(conversation, changed(messages, place));
    }
  };
  const change = (id: string, changed: (message: ChatMessage) => ChatMessage): void =>
    changeAround(id, (messages, at) => messages.with(at, changed(messages[at]!)));

  return {
    messages: [],
    isLoading: false,
    aside,

    addMessage: (message) => {
      const added = named(message);
      set(({ messages }) => ({ messages: [...messages, added] }));
      return added.id;
    },
    addEarlier: (earlier) =>
      set(({ messages }) => ({ messages: [...earlier.map(named), ...messages] })),
    updateMessage: (id, changes) => change(id, (message) => ({ ...message, ...changes })),
    appendToMessage: (id, text) =>
      change(id, (message) => ({
        answerLength: message.content.length,
        ...message,
        content: message.content + text,
      })),
    removeMessage: (id) => changeAround(id, (messages, at) => messages.toSpliced(at, 1)),
    findMessage: (id) =>
      [get().messages, ...aside.values()].flat().findLast((message) => message.id === id),
    setLoading: (isLoading) => set({ isLoading }),
    clearMessages: () => set({ messages: [] }),
    putAside: (conversationId) => {
      const { messages } = get();
      if (conversationId && messages.some(isMoreThanStored)) aside.set(conversationId, messages);
      set({ messages: [] });
    },
    takeBack: (conversationId) => {
      const messages = aside.get(conversationId);
      if (messages) set({ messages });
      return aside.delete(conversationId);
    },
  };
});
