import type { ConversationRow, NewMessage } from '#bridge/storage.ts';
interface Conversations {
    currentConversationId: string | null;
    /** The solution's stored conversations, newest activity first. */
    conversations: ConversationRow[];
    /** A stored conversation was opened and nothing has been asked in it since. */
    isResumed: boolean;
    createConversation: (solutionId: string, agentRole: string) => Promise<string>;
    persistMessage: (message: NewMessage) => void;
    loadConversations: (solutionId: string) => Promise<void>;
    resumeConversation: (id: string) => Promise<void>;
    deleteConversation: (id: string) => Promise<void>;
    startNewConversation: () => void;
    consumeResumeFlag: () => boolean;
}
export declare const ConversationStore: import("zustand").UseBoundStore<import("zustand").StoreApi<Conversations>>;
export {};
