/*
 * Chooses what stands above the composer: the welcome, an empty region or one of two message
 * lists. Both stores are subscribed to, so the choice is made again whenever messages arrive or an
 * opening ends.
 */
import { useStore } from 'zustand';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { ConversationStore } from '../stores/conversation-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { SolutionWelcome } from '../welcome/SolutionWelcome.tsx';
import { MessageRegion } from './MessageRegion.tsx';
import { PlainMessageList } from './PlainMessageList.tsx';
import { VirtualMessageList } from './VirtualMessageList.tsx';

const VIRTUAL_LIST_THRESHOLD = 40;

interface ChatMessageAreaProps {
  solution: SolutionDefinition;
  onScenarioClick: (prompt: string) => void;
}

/** The conversation, or what to begin it with. */
export function ChatMessageArea({ solution, onScenarioClick }: ChatMessageAreaProps) {
  const messages = useStore(ChatMessageStore, (chat) => chat.messages);
  const isOpening = useStore(ConversationStore, (store) => store.isOpening);
  // While a stored conversation is being read it has no messages yet; the region stays empty so
  // that the welcome doesn't flash up.
  if (messages.length === 0) {
    return (
      <MessageRegion>
        {!isOpening && <SolutionWelcome solution={solution} onScenarioClick={onScenarioClick} />}
      </MessageRegion>
    );
  }
  // With 39 messages the list is plain, with 40 virtual. Crossing that line mounts a new
  // component, so nothing kept inside the old list survives.
  const List = messages.length < VIRTUAL_LIST_THRESHOLD ? PlainMessageList : VirtualMessageList;
  return <List messages={messages} />;
}
