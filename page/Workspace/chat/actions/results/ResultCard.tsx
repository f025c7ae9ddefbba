import { useState, type ReactNode } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { toneText, type Hue } from '#page/ui/look/tone.ts';

interface ResultCardProps {
  sign: string;
  title: ReactNode;
  hue?: Hue;
  /** At the end of the title's line. */
  aside?: ReactNode;
  children?: ReactNode;
}

export const ResultCard = ({ sign, title, hue, aside, children }: ResultCardProps) => (
  <Card>
    <div className="space-y-2 wrap-anywhere">
      <div className="flex items-baseline gap-2">
        <h4 className={`min-w-0 flex-1 ${hue ? toneText[hue] : ''}`}>
          <Emoji>{sign}</Emoji> {title}
        </h4>
        {aside && <span className="shrink-0 text-caption text-muted tabular-nums">{aside}</span>}
      </div>
      {children}
    </div>
  </Card>
);

export const Remark = ({ sign, children }: { sign?: string; children: ReactNode }) => (
  <p className="text-caption text-muted">
    {sign && <Emoji>{sign}</Emoji>} {children}
  </p>
);

/** The beginning of a long list, and the button that shows all of it. */
export function useFolded<Item>(items: Item[], count: number, unit: string) {
  const [whole, setWhole] = useState(false);
  const toggle = items.length > count && (
    <Button size="small" look="quiet" aria-expanded={whole} onClick={() => setWhole(!whole)}>
      {whole ? '收起' : `显示全部 ${items.length} ${unit}`}
    </Button>
  );
  return [whole ? items : items.slice(0, count), toggle] as const;
}
