/*
 * Draws the brand bar, with room at its right end for whatever a screen passes in.
 */
import type { ReactNode } from 'react';

/** The bar above the screens that come before the work screen. */
export function BrandHeader({ children }: { children?: ReactNode }) {
  // The letter mark is hidden from screen readers, as the name follows in text. Without children
  // the right-hand block is left out.
  return (
    <header className="border-b border-line">
      <div className="mx-auto flex h-12 max-w-panel items-center gap-2 px-6">
        <span
          aria-hidden
          className="grid size-6 place-items-center rounded-small bg-fg font-strong text-window"
        >
          K
        </span>
        <span className="font-strong whitespace-nowrap">Kiv Zidever</span>
        {children && (
          <div className="ml-auto flex min-w-0 items-center gap-2 text-caption">{children}</div>
        )}
      </div>
    </header>
  );
}
