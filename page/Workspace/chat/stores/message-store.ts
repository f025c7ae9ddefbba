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
  setLoading: (isLoading: boolean) => void;
  clearMessages: () => void;
}

let count = 0;

function named(message: NewChatMessage): ChatMessage {
  count += 1;
  return { ...message, id: `msg-${Date.now()}-${count}` };
}

export const ChatMessageStore = create<ChatMessages>()((set, get) => {
  const change = (id: string, changed: (message: ChatMessage) => ChatMessage): void => {
    const { messages } = get();
    // What changes is nearly always the newest.
    const at = messages.findLastIndex((message) => message.id === id);
    const message = messages[at];
    if (message) set({ messages: messages.with(at, changed(message)) });
  };

  return {
    messages: [],
    isLoading: false,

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
    removeMessage: (id) =>
      set(({ messages }) => ({ messages: messages.filter((message) => message.id !== id) })),
    setLoading: (isLoading) => set({ isLoading }),
    clearMessages: () => set({ messages: [] }),
  };
});
