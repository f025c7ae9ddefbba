import type { ReactNode } from 'react';

const reveal = (place: HTMLElement | null) => place?.scrollIntoView({ block: 'nearest' });

/** An answer that appears below its form, often beyond the window's edge: it is scrolled into view. */
export const Revealed = ({ children }: { children: ReactNode }) => (
  <div ref={reveal} className="scroll-my-6 space-y-4">
    {children}
  </div>
);
