/*
 * Draws every message of a short conversation in normal flow, inside the region whose scrolling
 * the shared hook looks after.
 */
import type { ChatMessage } from '../stores/records.ts';
import { ChatMessageBubble } from './ChatMessageBubble.tsx';
import { useFollowEnd } from '../../shared/follow.ts';
import { MessageRegion } from './MessageRegion.tsx';

export function PlainMessageList({ messages }: { messages: ChatMessage[] }) {
  // The newest question's id, not the newest message's: an answer that is added or grows leaves it
  // unchanged.
  const { region, list } = useFollowEnd(messages.findLast(({ role }) => role === 'user')?.id);
  return (
    <MessageRegion ref={region}>
      <div
        ref={list}
        aria-live="polite"
        aria-relevant="additions"
        className="@container mx-auto w-full max-w-reading space-y-5 pt-2 pb-4"
      >
        {messages.map((message) => (
          <ChatMessageBubble key={message.id} message={message} />
        ))}
      </div>
    </MessageRegion>
  );
}
