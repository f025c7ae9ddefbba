import { useVirtualizer } from '@tanstack/react-virtual';
import { useEffect, useLayoutEffect, useRef } from 'react';
import type { ChatMessage } from '../stores/records.ts';
import { ChatMessageBubble } from './ChatMessageBubble.tsx';
import { NEAR_BOTTOM_PX } from './follow.ts';
import { MessageRegion } from './MessageRegion.tsx';

const ESTIMATED_HEIGHT = 120;
const OVERSCAN = 8;
const GAP = 20;

/** Draws only what is in view and a little around it: for long conversations. */
export function VirtualMessageList({ messages }: { messages: ChatMessage[] }) {
  const region = useRef<HTMLDivElement>(null);
  // oxlint-disable-next-line react/incompatible-library -- nothing of it is handed on
  const list = useVirtualizer({
    count: messages.length,
    getScrollElement: () => region.current,
    estimateSize: () => ESTIMATED_HEIGHT,
    getItemKey: (index) => messages[index]?.id ?? index,
    overscan: OVERSCAN,
    gap: GAP,
    paddingStart: 8,
    paddingEnd: 24,
    anchorTo: 'end',
    followOnAppend: true,
    scrollEndThreshold: NEAR_BOTTOM_PX,
    directDomUpdates: true,
    // The first drawing already shows the end.
    initialOffset: () => messages.length * (ESTIMATED_HEIGHT + GAP),
    initialRect: { width: 0, height: window.innerHeight },
  });

  useLayoutEffect(() => list.scrollToEnd(), [list]);
  useEffect(() => {
    // The composer grows and takes room from the list.
    const element = region.current;
    if (!element) return undefined;
    let height = element.clientHeight;
    const sizes = new ResizeObserver(() => {
      const lost = height - element.clientHeight;
      height = element.clientHeight;
      if (lost > 0 && list.isAtEnd(NEAR_BOTTOM_PX + lost)) list.scrollToEnd();
    });
    sizes.observe(element);
    return () => sizes.disconnect();
  }, [list]);

  return (
    <MessageRegion ref={region}>
      <div
        ref={list.containerRef}
        aria-live="polite"
        aria-relevant="additions"
        className="@container relative mx-auto w-full max-w-reading shrink-0"
      >
        {list.getVirtualItems().map(({ key, index }) => {
          const message = messages[index];
          return (
            message && (
              <div
                key={key}
                data-index={index}
                ref={list.measureElement}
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
