import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface CardProps {
  /** For tables and lists, whose rows reach the edge. */
  flush?: boolean;
  children: ReactNode;
}

/** A surface for things that belong together. Cards never stand in cards: inside, use rows and lines. */
export function Card({ flush = false, children }: CardProps) {
  return (
    <div
      className={cx('overflow-hidden rounded-panel border border-line bg-surface', !flush && 'p-4')}
    >
      {children}
    </div>
  );
}
