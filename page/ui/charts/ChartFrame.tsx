import type { ReactNode } from 'react';

interface ChartFrameProps {
  /** Left out inside of a card or below a heading: then the chart has no frame of its own. */
  title?: string | undefined;
  /** What the chart shows, in a sentence for those who can't see it. */
  summary: string;
  legend?: { name: string; color: string }[] | undefined;
  height: number;
  children: ReactNode;
}

/** Title, legend and room for one chart; the drawing fills the height. */
export function ChartFrame({ title, summary, legend, height, children }: ChartFrameProps) {
  return (
    <figure
      aria-label={summary}
      className={title && 'rounded-panel border border-line bg-surface p-4'}
    >
      {(title ?? legend) && (
        <figcaption className="mb-3 flex flex-wrap items-center justify-between gap-x-4">
          <span className="font-strong">{title}</span>
          <span className="flex flex-wrap gap-x-3 text-caption text-muted">
            {legend?.map(({ name, color }) => (
              <span key={name} className="inline-flex items-center gap-1.5">
                <span className="size-2 rounded-full" style={{ background: color }} />
                {name}
              </span>
            ))}
          </span>
        </figcaption>
      )}
      <div style={{ height }}>{children}</div>
    </figure>
  );
}
