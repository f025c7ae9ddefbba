import type { ReactNode } from 'react';

/** One fact: its label above its value. Standing alone it needs `Facts` around it. */
export function LabelValueTile({ label, value }: { label: string; value: ReactNode }) {
  return (
    <div className="min-w-0">
      <dt className="text-caption text-muted">{label}</dt>
      <dd className="wrap-anywhere tabular-nums">{value}</dd>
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
