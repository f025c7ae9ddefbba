import type { ReactNode, Ref } from 'react';

interface MessageRegionProps {
  ref?: Ref<HTMLDivElement>;
  children: ReactNode;
}

/** What scrolls above the composer. The room for the scroll bar is kept on both sides, so that they line up. */
export const MessageRegion = ({ ref, children }: MessageRegionProps) => (
  <div
    ref={ref}
    role="log"
    aria-label="对话消息"
    tabIndex={0}
    className="flex min-h-0 flex-1 flex-col overflow-y-auto px-[calc(1.5rem-10px)] [overflow-anchor:none] [scrollbar-gutter:stable_both-edges] focus-visible:-outline-offset-2"
  >
    {children}
  </div>
);
