import { create } from 'zustand';
import { CONVERSATIONS_AT_ONCE } from '#bridge/records/database.ts';
import type { ConversationRow, NewConversation, NewMessage } from '#bridge/storage.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { onFreshStart } from '#page/session/fresh-start.ts';
import { ChatMessageStore } from './message-store.ts';
import type { ChatMessage } from './records.ts';
import { changeDraft, dropDraft, leaveFiles } from './draft-store.ts';
import { asNew, newRow, restored, titleFrom, UNTITLED } from './rows.ts';
import { showLoading, stopAllAnswers, stopAnswer } from './running.ts';

/** A question that was answered outside the chat. */
interface Exchange {
  /** Of its conversation. One that is kept again takes the place of what was kept before. */
  id: string;
  solutionId: string;
  agentRole: string | undefined;
  title: string;
  question: string;
  answer: string;
}

interface Conversations {
  currentConversationId: string | null;
  /** The solution's stored conversations, newest activity first. */
  conversations: ConversationRow[];
  /** A stored conversation was opened and nothing has been asked in it since. */
  isResumed: boolean;
  /** The messages of a stored conversation are still being read. */
  isOpening: boolean;
  /** There are older ones than those listed. */
  hasOlder: boolean;

  createConversation: (solutionId: string, agentRole: string) => Promise<string>;
  /** One that grows is stored again and again. */
  persistMessage: (message: NewMessage, grows?: boolean) => void;
  /** Replaces the stored text of an answer. */
  updateStored: (messageId: string, content: string) => void;
  /** Leaves the user in the conversation that is on the screen. */
  keepExchange: (exchange: Exchange) => void;
  loadConversations: (solutionId: string) => Promise<void>;
  loadOlder: (solutionId: string) => Promise<void>;
  resumeConversation: (id: string) => Promise<void>;
  deleteConversation: (id: string) => Promise<void>;
  /** What stands in the composer comes along, unless it is to stay with the conversation that is left. */
  startNewConversation: (leavesDraft?: boolean) => void;
  consumeResumeFlag: () => boolean;
}

/** Who answered last goes on, in a new conversation the first of the team. */
function passToAgent(role?: string | null): void {
  const { currentSolution, switchAgent } = useSolutionStore.getState();
  const agents = currentSolution()?.agents ?? [];
  switchAgent(
    Math.max(
      0,
      agents.findIndex((agent) => agent.role === role),
    ),
  );
}

export const ConversationStore = create<Conversations>()((set, get) => {
  /** Every conversation seen so far and not deleted, of whichever solution. */
  const known = new Map<string, ConversationRow>();
  /** Answers of exchanges, by their conversation. */
  const keptAnswers = new Map<string, string>();
  /** Two that begin at once are two. */
  let lastId = 0;
  let newestList = 0;
  let newestOpening = 0;

  const messagesOf = (id: string): ChatMessage[] => {
    const { messages, aside } = ChatMessageStore.getState();
    return id === get().currentConversationId ? messages : (aside.get(id) ?? []);
  };

  const leave = (next: string | null): void => {
    ChatMessageStore.getState().putAside(get().currentConversationId);
    showLoading();
    passToAgent();
    set({ currentConversationId: next, isResumed: next !== null, isOpening: next !== null });
    newestOpening += 1;
  };

  const retitle = async (row: ConversationRow, title: string): Promise<void> => {
    known.set(row.id, { ...row, title });
    set(({ conversations }) => ({
      conversations: conversations.map((one) => (one.id === row.id ? { ...one, title } : one)),
    }));
    await askBackEnd((bridge) => bridge.db.conversations.updateTitle(row.id, title));
  };

  const begin = async (conversation: NewConversation): Promise<void> => {
    const row = newRow(conversation);
    known.set(row.id, row);
    // A run may end when its solution isn't on the screen any more.
    if (row.solution_id === useSolutionStore.getState().solutionId)
      set(({ conversations }) => ({ conversations: [row, ...conversations] }));
    await askBackEnd((bridge) => bridge.db.conversations.create(conversation));
  };

  const store = async (message: NewMessage, grows: boolean): Promise<void> => {
    const db = globalThis.zideverBridge?.db;
    if (!db) return;
    const write = grows ? db.messages.put : db.messages.add;
    try {
      await write(message);
    } catch {
      // The conversation's own row is missing: it could not be made, or a backup from before was restored.
      const row = known.get(message.conversationId);
      if (!row) return;
      await askBackEnd((bridge) => bridge.db.conversations.create(asNew(row)));
      await write(message);
    }
    const row = known.get(message.conversationId);
    if (message.role === 'user' && row && (!row.title || row.title === UNTITLED)) {
      await retitle(row, titleFrom(message.content));
    }
  };

  return {
    currentConversationId: null,
    conversations: [],
    isResumed: false,
    isOpening: false,
    hasOlder: false,

    createConversation: async (solutionId, agentRole) => {
      lastId = Math.max(Date.now(), lastId + 1);
      const id = `conv-${lastId}`;
      set({ currentConversationId: id, isResumed: false });
      await begin({ id, solutionId, agentRole });
      return id;
    },

    // Sent at once, for the page may be closing; the back end keeps their order.
    persistMessage: (message, grows = false) => void store(message, grows).catch(() => undefined),

    updateStored: (messageId, content) => {
      const { messages, aside } = ChatMessageStore.getState();
      const has = (all: ChatMessage[]) => all.some(({ id }) => id === messageId);
      const conversationId = has(messages)
        ? get().currentConversationId
        : [...aside].find(([, all]) => has(all))?.[0];
      if (conversationId)
        void askBackEnd(({ db }) => db.messages.update(conversationId, messageId, content));
    },

    keepExchange: ({ id, solutionId, agentRole, question, answer, ...exchange }) => {
      const title = titleFrom(exchange.title);
      const from = agentRole && { agentRole };
      const answerId = `${id}-answer`;
      const row = known.get(id);
      if (row) {
        if (row.title !== title) void retitle(row, title);
        void askBackEnd(({ db }) => db.messages.update(id, answerId, answer));
      } else {
        void begin({ id, solutionId, title, ...from });
        const { persistMessage } = get();
        persistMessage({
          id: `${id}-question`,
          conversationId: id,
          role: 'user',
          content: question,
        });
        persistMessage({
          id: answerId,
          conversationId: id,
          role: 'assistant',
          content: answer,
          ...from,
        });
      }
      const { updateMessage } = ChatMessageStore.getState();
      const shown = messagesOf(id).find(({ content }) => content === keptAnswers.get(id));
      if (shown) updateMessage(shown.id, { content: answer });
      keptAnswers.set(id, answer);
    },

    loadConversations: async (solutionId) => {
      newestList += 1;
      const mine = newestList;
      const rows = await askBackEnd((bridge) => bridge.db.conversations.list(solutionId));
      if (mine !== newestList) return;
      for (const row of rows ?? []) known.set(row.id, row);
      set({ conversations: rows ?? [], hasOlder: rows?.length === CONVERSATIONS_AT_ONCE });
    },

    loadOlder: async (solutionId) => {
      const mine = newestList;
      const listed = get().conversations.length;
      const rows = await askBackEnd((bridge) => bridge.db.conversations.list(solutionId, listed));
      if (mine !== newestList) return;
      for (const row of rows ?? []) known.set(row.id, row);
      // One that was used meanwhile stands further up already.
      set(({ conversations }) => ({
        conversations: [
          ...conversations,
          ...(rows ?? []).filter(({ id }) => !conversations.some((one) => one.id === id)),
        ],
        hasOlder: rows?.length === CONVERSATIONS_AT_ONCE,
      }));
    },

    resumeConversation: async (id) => {
      if (!globalThis.zideverBridge) return;
      // It is on the screen already, with more than is stored: an answer under way, actions and their results.
      const { messages, isLoading } = ChatMessageStore.getState();
      if (id === get().currentConversationId && (isLoading || messages.length > 0)) return;
      changeDraft(get().currentConversationId, id);
      leave(id);
      if (!ChatMessageStore.getState().takeBack(id)) {
        const opening = newestOpening;
        const rows = await askBackEnd((bridge) => bridge.db.messages.list(id));
        if (opening !== newestOpening) return;
        if (rows) ChatMessageStore.getState().addEarlier(rows.map(restored));
      }
      showLoading();
      passToAgent(messagesOf(id).findLast(({ role }) => role === 'assistant')?.agentRole);
      set({ isOpening: false });
    },

    deleteConversation: async (id) => {
      const messages = messagesOf(id);
      // In this order: what nobody can open any more isn't stored.
      ChatMessageStore.getState().aside.delete(id);
      if (id === get().currentConversationId) {
        ChatMessageStore.getState().clearMessages();
        leave(null);
      }
      dropDraft(id);
      stopAnswer(messages, 'stopped');
      const row = known.get(id);
      known.delete(id);
      try {
        const db = globalThis.zideverBridge?.db;
        await db?.messages.clear(id);
        await db?.conversations.delete(id);
      } catch {
        if (row) known.set(id, row);
        addToast('删除对话失败，请重试', 'error');
        return;
      }
      set(({ conversations }) => ({
        conversations: conversations.filter((one) => one.id !== id),
      }));
    },

    startNewConversation: (leavesDraft = false) => {
      changeDraft(get().currentConversationId, null, !leavesDraft);
      leave(null);
    },

    consumeResumeFlag: () => {
      const { isResumed } = get();
      if (isResumed) set({ isResumed: false });
      return isResumed;
    },
  };
});

// Another solution's or another user's questions never end up in this conversation.
onFreshStart((fresh) => {
  const { aside, clearMessages } = ChatMessageStore.getState();
  if (fresh === 'user') stopAllAnswers('sign-out');
  if (fresh !== 'solution') {
    aside.clear();
    clearMessages();
    // Now they aren't stored: a restored backup doesn't know their conversations.
    stopAllAnswers('stopped');
  }
  ConversationStore.getState().startNewConversation();
  if (fresh === 'solution') leaveFiles();
  ConversationStore.setState({ conversations: [], hasOlder: false });
});
