import type { ReactNode } from 'react';
import { cx } from '#page/ui/look/cx.ts';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Card } from '#page/ui/layout/Card.tsx';

const grids = {
  cards: 'grid-cols-[repeat(auto-fill,minmax(min(18rem,100%),1fr))] gap-4',
  halves: 'grid-cols-[repeat(auto-fit,minmax(min(max(20rem,40%),100%),1fr))] gap-x-4 gap-y-6',
};

/** As many cards side by side as fit, or two halves. */
export function Grid({ of, children }: { of: keyof typeof grids; children: ReactNode }) {
  return <div className={`grid wrap-anywhere ${grids[of]}`}>{children}</div>;
}

/** A card whose rows are parted by lines. */
export function Rows({ children }: { children: ReactNode }) {
  return (
    <Card flush>
      <ul className="divide-y divide-line wrap-anywhere *:px-4 *:py-2.5">{children}</ul>
    </Card>
  );
}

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

const clamps = { 2: 'line-clamp-2', 3: 'line-clamp-3', 4: 'line-clamp-4' };

/** A text that accompanies; nothing where it is empty. Cut to `lines`, it shows whole under the pointer. */
export function Remark({ text, lines }: { text: string; lines?: keyof typeof clamps }) {
  if (!text) return null;
  return (
    <p title={lines && text} className={cx('text-muted', lines && clamps[lines])}>
      {text}
    </p>
  );
}

/** A label that begins with an emoji and a blank. */
export function SignedLabel({ text }: { text: string }) {
  const blank = text.indexOf(' ');
  return (
    <>
      <Emoji>{text.slice(0, blank)}</Emoji>
      {text.slice(blank)}
    </>
  );
}

export function RawJson({ value }: { value: unknown }) {
  return (
    <pre tabIndex={0} className="max-h-64 overflow-auto font-mono text-caption text-muted">
      {JSON.stringify(value, null, 2)}
    </pre>
  );
}
