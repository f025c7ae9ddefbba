/*
 * Building blocks shared by the sales cards: an amount in units of 10,000 yuan, a titled card, a
 * row of figures and a labelled bar. `SalesCard` is the frame and carries the demo mark, while the
 * other two are content for it. None of them keeps state.
 */
import type { ReactNode } from 'react';
import { Progress } from '#page/ui/data/Progress.tsx';
import { formatFixed } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import type { Hue } from '#page/ui/look/tone.ts';

/** ¥0.5w, ¥48.0w */
export const formatW = (yuan: number): string => `¥${formatFixed(yuan / 10_000, 1)}w`;

interface SalesCardProps {
  title: string;
  note: ReactNode;
  demo: boolean;
  children: ReactNode;
}

export function SalesCard({ title, note, demo, children }: SalesCardProps) {
  return (
    <Section title={title} note={note} aside={demo && <DemoMark />}>
      <Card>
        <div className="space-y-3">{children}</div>
      </Card>
    </Section>
  );
}

/** A few figures inside a card. */
export function Figures({ figures }: { figures: Record<string, string | number> }) {
  // The label is both caption and key, so two figures can't share one. They appear in the order
  // written, except that a label that is a whole number would move to the front.
  return (
    <dl className="grid auto-cols-fr grid-flow-col gap-3">
      {Object.entries(figures).map(([label, value]) => (
        <div key={label} className="min-w-0">
          <dt className="text-caption text-muted">{label}</dt>
          <dd className="truncate text-figure font-strong tabular-nums">{value}</dd>
        </div>
      ))}
    </dl>
  );
}

interface BarProps {
  label: string;
  percent: number;
  color: Hue;
  /** One or two figures at the end of the line. */
  figures: string[];
}

/**
 * A long label is cut off, hence its full text in `title`. The first figure has a smaller minimum
 * width than the second, so both line up from bar to bar.
 */
export function Bar({ label, percent, color, figures }: BarProps) {
  return (
    <div className="flex items-center gap-3 tabular-nums">
      <span title={label} className="w-18 shrink-0 truncate text-muted">
        {label}
      </span>
      <div className="flex-1">
        <Progress label={label} percent={percent} tone={color} />
      </div>
      {figures.map((figure, index) => (
        <span key={index} className={`text-right ${index === 0 ? 'min-w-10' : 'min-w-16'}`}>
          {figure}
        </span>
      ))}
    </div>
  );
}
