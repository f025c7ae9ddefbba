/*
 * Draws one found message and marks each place where the sought text stands, whatever its case.
 * splitAt escapes the text, so that signs such as ( or . are taken literally, and puts it in a
 * capturing group, which makes split keep the hits. Searching "miete" in "Die Miete" gives "Die ",
 * "Miete" and "", so the hits stand at the odd indexes. An empty search gives one unmarked piece.
 */
import { dateFormatter } from '#page/ui/format/index.ts';
import type { ClientMessage } from '../data/records.ts';
import { LimitedBadge } from './LimitedBadge.tsx';

const formatTime = dateFormatter({
  month: 'numeric',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
});

/** Every second piece is what was sought. */
const splitAt = (text: string, sought: string): string[] =>
  sought
    ? text.split(new RegExp(`(${sought.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')})`, 'i'))
    : [text];

export function SearchResult({ message, sought }: { message: ClientMessage; sought: string }) {
  return (
    <li className="py-1.5">
      <p className="flex items-center gap-2 text-caption whitespace-nowrap text-muted">
        <span>{message.sender_name}</span>
        {message.created_at && <span>{formatTime(message.created_at)}</span>}
        {message.channel_name && <span className="truncate">#{message.channel_name}</span>}
        <LimitedBadge readers={message.visible_to} />
      </p>
      <p className="wrap-anywhere">
        {splitAt(message.content, sought).map((piece, index) =>
          index % 2 ? (
            <mark key={index} className="rounded-small bg-warn/24 text-fg">
              {piece}
            </mark>
          ) : (
            piece
          ),
        )}
      </p>
    </li>
  );
}
