import type { ReactNode } from 'react';
import { Notice } from '#page/ui/states/Notice.tsx';

/** A list beside the details of its chosen entry; each scrolls by itself. */
export function ListAndDetail({ detail, children }: { detail: ReactNode; children: ReactNode }) {
  return (
    <div className="grid h-full grid-cols-[28rem_minmax(0,1fr)] divide-x divide-line xl:grid-cols-[32rem_minmax(0,1fr)]">
      <div className="relative space-y-3 overflow-y-auto py-6 pr-3.5 pl-6 [scrollbar-gutter:stable]">
        {children}
      </div>
      <div className="relative overflow-y-auto py-6 pr-3.5 pl-6 [scrollbar-gutter:stable]">
        <div className="max-w-4xl space-y-4">{detail}</div>
      </div>
    </div>
  );
}

/** Why a change failed. It stays in view, however far down the button was. */
export function ChangeFailure({ text }: { text: string | undefined }) {
  if (!text) return null;
  return (
    <div className="sticky inset-y-0 z-10 rounded-control bg-window">
      <Notice tone="bad">{text}</Notice>
    </div>
  );
}

/** Small figures in a row below an entry. */
export function Footnotes({ children }: { children: ReactNode }) {
  return (
    <p className="flex flex-wrap gap-x-3 gap-y-0.5 text-caption text-muted tabular-nums">
      {children}
    </p>
  );
}
