/*
 * Keeps only the rows around the visible part in the document, while the virtualizer works out
 * positions from estimated and then measured heights. The scrolling region and the list element
 * are shared between it and the hook that follows the end.
 */
import { useVirtualizer } from '@tanstack/react-virtual';
import type { ChatMessage } from '../stores/records.ts';
import { ChatMessageBubble } from './ChatMessageBubble.tsx';
import { useFollowEnd } from '../../shared/follow.ts';
import { MessageRegion } from './MessageRegion.tsx';

/**
 * A guess until a row is measured; it also sets the first offset: 40 messages give 40 × (120 + 20)
 * = 5600.
 */
const ESTIMATED_HEIGHT = 120;
const OVERSCAN = 8;
/**
 * Matches the spacing of the plain list, as the paddings below do, so that changing lists doesn't
 * shift the layout.
 */
const GAP = 20;

/** Draws only what is in view and a little around it: for long conversations. */
export function VirtualMessageList({ messages }: { messages: ChatMessage[] }) {
  const { region, list } = useFollowEnd(messages.findLast(({ role }) => role === 'user')?.id);
  // oxlint-disable-next-line react/incompatible-library -- nothing of it is handed on
  const items = useVirtualizer({
    count: messages.length,
    getScrollElement: () => region.current,
    estimateSize: () => ESTIMATED_HEIGHT,
    // Measured heights belong to the message, not to its position, so they stay right when earlier
    // messages are put in front.
    getItemKey: (index) => messages[index]?.id ?? index,
    overscan: OVERSCAN,
    gap: GAP,
    paddingStart: 8,
    paddingEnd: 16,
    directDomUpdates: true,
    // The first drawing already shows the end.
    initialOffset: () => messages.length * (ESTIMATED_HEIGHT + GAP),
    initialRect: { width: 0, height: window.innerHeight },
  });

  return (
    <MessageRegion ref={region}>
      <div
        ref={(element) => {
          // Both the hook and the virtualizer need this one element, so a single ref serves them;
          // leaving either out would break following or placing the rows.
          list.current = element;
          items.containerRef(element);
        }}
        aria-live="polite"
        aria-relevant="additions"
        className="@container relative mx-auto w-full max-w-reading shrink-0"
      >
        {items.getVirtualItems().map(({ key, index }) => {
          const message = messages[index];
          return (
            message && (
              <div
                key={key}
                data-index={index}
                ref={items.measureElement}
                className="absolute inset-x-0 top-0"
              >
                <ChatMessageBubble message={message} />
              </div>
            )
          );
        })}
      </div>
    </MessageRegion>
  );
}
