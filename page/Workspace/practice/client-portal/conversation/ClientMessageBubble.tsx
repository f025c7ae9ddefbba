/*
 * Draws one message of a conversation. A system message is a plain centred line; others become a
 * bubble, on the left for the client and on the right for any other sender. Limited readers
 * replace the side's usual colour with a dashed warning frame and add the badge. A file message
 * with an id links to the file, and memo skips the redraw while the message object stays the same.
 */
import { Paperclip } from 'lucide-react';
import { memo } from 'react';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { fileAddress } from '../data/api.ts';
import type { ClientMessage } from '../data/records.ts';
import { formatPortalTime } from '../data/texts.ts';
import { LimitedBadge } from './LimitedBadge.tsx';

export const ClientMessageBubble = memo(function ClientMessageBubble({
  message,
}: {
  message: ClientMessage;
}) {
  const { sender_type, sender_name, sender_title, content, file_id, visible_to } = message;
  if (sender_type === 'system')
    return <p className="text-center text-caption wrap-anywhere text-faint">{content}</p>;
  const isClient = sender_type === 'client';
  // An empty list counts as limited, since it means the team alone. A missing value does not,
  // because it says nothing about the readers.
  const isLimited = visible_to !== undefined && visible_to !== 'all';
  return (
    <article
      className={cx(
        'w-fit max-w-3/4 space-y-0.5 rounded-panel border px-3 py-2',
        !isClient && 'ml-auto',
        isLimited
          ? 'border-dashed border-warn bg-warn/12'
          : `border-transparent ${isClient ? 'bg-hover' : 'bg-selected'}`,
      )}
    >
      <p className="flex items-center gap-2 text-caption text-muted">
        <span className="truncate">
          {sender_name}
          {sender_title && ` (${sender_title})`}
        </span>
        <LimitedBadge readers={visible_to} />
      </p>
      <p className="wrap-anywhere whitespace-pre-wrap">
        {message.message_type === 'file' && file_id ? (
          <TextLink href={fileAddress(file_id)}>
            <Paperclip aria-hidden className="mr-1 inline size-3.5" />
            {message.file_name || '文件'}
          </TextLink>
        ) : (
          content
        )}
      </p>
      <p className="text-right text-caption text-muted tabular-nums">
        {formatPortalTime(message.created_at)}
      </p>
    </article>
  );
});
