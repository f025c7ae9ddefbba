/*
 * Shows the conversation of a channel and asks for it again every three seconds. Messages are
 * drawn in the order in which they come, with a heading wherever the day changes. The channel's
 * sentCount goes to useFollowEnd, so something the user has just sent brings the end into view.
 */
import { Fragment } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { useFollowEnd } from '#page/Workspace/shared/follow.ts';
import { messagesQuery } from '../data/api.ts';
import { useChannelInput } from '../data/stores.ts';
import { formatPortalDay } from '../data/texts.ts';
import { ClientMessageBubble } from './ClientMessageBubble.tsx';

/** New messages come into view by themselves, unless the reader has scrolled up to older ones. */
export function ClientMessageList({ channel }: { channel: string }) {
  const messages = useQuery({ ...messagesQuery(channel), refetchInterval: 3000 });
  const { region, list } = useFollowEnd(useChannelInput(channel, 'sentCount'));
  return (
    <div
      ref={region}
      role="log"
      aria-label="对话消息"
      className="min-h-16 flex-1 overflow-y-auto px-4"
    >
      <div ref={list} className="mx-auto max-w-reading space-y-3 py-4">
        {messages.data?.map((message, index, all) => {
          const day = formatPortalDay(message.created_at);
          // Compares formatted days, so 09:05 and 17:30 of one day share a heading. The first
          // message has no predecessor and is compared with an empty text.
          const isNewDay = day !== formatPortalDay(all[index - 1]?.created_at ?? '');
          return (
            <Fragment key={message.message_id || index}>
              {day && isNewDay && <p className="text-center text-caption text-faint">{day}</p>}
              <ClientMessageBubble message={message} />
            </Fragment>
          );
        })}
        {/* Below the messages, where the reader looks for what is new. */}
        <QueryView query={messages} errorTitle="消息加载失败">
          {() => null}
        </QueryView>
      </div>
    </div>
  );
}
