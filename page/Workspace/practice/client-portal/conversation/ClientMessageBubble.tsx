import { Lock, Paperclip } from 'lucide-react';
import { memo } from 'react';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { fileAddress } from '../data/api.ts';
import type { ClientMessage } from '../data/records.ts';
import { formatPortalTime } from '../data/texts.ts';

export const ClientMessageBubble = memo(function ClientMessageBubble({
  message,
}: {
  message: ClientMessage;
}) {
  const { sender_type, sender_name, sender_title, content, file_id, visible_to } = message;
  if (sender_type === 'system')
    return <p className="text-center text-caption wrap-anywhere text-faint">{content}</p>;
  return (
    <article
      className={cx(
        'w-fit max-w-3/4 space-y-0.5 rounded-panel px-3 py-2',
        sender_type === 'client' ? 'bg-hover' : 'ml-auto bg-selected',
      )}
    >
      <p className="truncate text-caption text-muted">
        {sender_name}
        {sender_title && ` (${sender_title})`}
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
      <p className="flex items-center justify-end gap-1 text-caption text-muted tabular-nums">
        {visible_to && visible_to !== 'all' && <Lock aria-label="限定可见" className="size-3" />}
        {formatPortalTime(message.created_at)}
      </p>
    </article>
  );
});
