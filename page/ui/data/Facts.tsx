import type { ReactNode } from 'react';

interface LabelValueTileProps {
  label: string;
  value: ReactNode;
  /** Takes a line of its own; for whole sentences. */
  wide?: boolean;
}

/** One fact: its label above its value. Standing alone it needs `Facts` around it. */
export function LabelValueTile({ label, value, wide = false }: LabelValueTileProps) {
  return (
    <div className={wide ? 'col-span-full' : 'min-w-0'}>
      <dt className="text-caption text-muted">{label}</dt>
      <dd className="wrap-anywhere whitespace-pre-line tabular-nums">{value}</dd>
    </div>
  );
}

/** What is known about one thing, side by side. Many things with the same facts are a table. */
export function Facts({ children }: { children: ReactNode }) {
  return (
    <dl className="grid grid-cols-[repeat(auto-fill,minmax(9rem,1fr))] gap-x-4 gap-y-3">
      {children}
    </dl>
  );
}
