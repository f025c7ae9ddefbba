/*
 * Draws a dashboard's figures as a row of tiles, with an optional note beneath that marks them as
 * invented. Both kinds of card share tileProps, which colours the icon and renames the card's
 * fields to those of StatTile; they differ in what they add to it.
 */
import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { toneText, type Hue } from '#page/ui/look/tone.ts';

export interface StatCardProps {
  icon: LucideIcon;
  tone: Hue;
  label: string;
  value: string | number;
  sub: string;
  onClick?: () => void;
}

const tileProps = ({ icon: Icon, tone, label, value, sub, onClick }: StatCardProps) => ({
  icon: <Icon aria-hidden className={toneText[tone]} />,
  label,
  value,
  note: sub,
  onOpen: onClick,
});

/**
 * Passes the tone on to the tile as well, besides the coloured icon.
 */
export function TodayStatCard(card: StatCardProps) {
  return <StatTile {...tileProps(card)} tone={card.tone} />;
}

/** More sober: only the icon has a colour. */
export function LawFirmStatCard(card: StatCardProps) {
  return <StatTile {...tileProps(card)} arrow={false} />;
}

/**
 * Only `demoNote` brings up the mark and the line beneath the row; without it `traditional` has no
 * effect.
 */
interface StatCardsProps {
  /** Says which of the figures are invented; absent when none is. */
  demoNote?: string;
  traditional?: boolean;
  children: ReactNode;
}

export function StatCards({ demoNote, traditional, children }: StatCardsProps) {
  return (
    <div className="space-y-2">
      <StatRow>{children}</StatRow>
      {demoNote && (
        <p className="flex items-center gap-2 text-caption text-faint">
          <DemoMark traditional={traditional} />
          {demoNote}
        </p>
      )}
    </div>
  );
}
