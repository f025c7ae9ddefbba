import type { ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface LabelValueTileProps {
  label: string;
  value: ReactNode;
  /** For sentences: the room of two facts, or a line of its own. */
  wide?: keyof typeof widths;
}

const widths = { two: 'col-span-2', all: 'col-span-full' };

/** One fact: its label above its value. Standing alone it needs `Facts` around it. */
export function LabelValueTile({ label, value, wide }: LabelValueTileProps) {
  return (
    <div className={cx('min-w-0', wide && widths[wide])}>
      <dt className="text-caption text-muted">{label}</dt>
      <dd className="wrap-anywhere whitespace-pre-line tabular-nums">{value}</dd>
    </div>
  );
}

/** What is known about one thing, side by side. Many things with the same facts are a table. */
export function Facts({ children }: { children: ReactNode }) {
  return <dl className="grid grid-cols-fields gap-3">{children}</dl>;
}
