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
    appendToMessage: (id: string, text: string) => void;
    removeMessage: (id: string) => void;
    setLoading: (isLoading: boolean) => void;
    clearMessages: () => void;
}
export declare const ChatMessageStore: import("zustand").UseBoundStore<import("zustand").StoreApi<ChatMessages>>;
export {};
