import type { ReactNode } from 'react';

/** A name, and what is said of it at the end of the line. */
export function TitleLine({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <div className="flex items-start justify-between gap-3">
      <h3 className="min-w-0 font-strong">{title}</h3>
      <div className="flex max-w-2/3 shrink-0 flex-wrap items-center justify-end gap-1.5 text-muted tabular-nums">
        {children}
      </div>
    </div>
  );
}
