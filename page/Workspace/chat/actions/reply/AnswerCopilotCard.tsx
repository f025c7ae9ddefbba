import { useState } from 'react';
import { ChatMessageStore } from '../../stores/message-store.ts';
import type { ChatMessage } from '../../stores/records.ts';
import type { OutputOf } from '../kinds/table.ts';
import { CopilotReplyCard } from './CopilotReplyCard.tsx';
import { draftOf } from './draft.ts';

/** The reply that an answer drafted. Once its action has queued it, the card speaks for the queue's reply. */
export function AnswerCopilotCard({
  message,
  position,
}: {
  message: ChatMessage;
  position: number;
}) {
  const [shownAt] = useState(() => new Date());
  const { id, localActions, localActionResults, localReplyStatus } = message;
  const queued = localActionResults?.[position] as OutputOf<'show_copilot_card'> | undefined;
  const reply = {
    ...draftOf(localActions?.[position]?.params),
    ...(queued && { aiReply: queued.text }),
    id: queued?.replyId ?? `local_${id}_${position}`,
    status: localReplyStatus?.[position] ?? 'pending',
    createdAt: shownAt.toISOString(),
  };
  const { updateMessage } = ChatMessageStore.getState();
  return (
    <CopilotReplyCard
      reply={reply}
      onStatus={(_, status) =>
        updateMessage(id, { localReplyStatus: { ...localReplyStatus, [position]: status } })
      }
    />
  );
}
