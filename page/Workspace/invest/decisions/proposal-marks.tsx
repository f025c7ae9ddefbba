/*
 * Turns the raw statuses, actions, levels and times of a proposal into badges and text, for the
 * card, the dialog and the desk alike. Values that are not known here are shown as they came
 * instead of failing.
 */
import { Check, Clock, Minus, Pencil, TrendingDown, TrendingUp, X } from 'lucide-react';
import { Badge } from '#page/ui/data/Badge.tsx';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import { formatPercent, formatShortDateTime, lookUp } from '#page/ui/format/index.ts';
import { toneText, type Tone } from '#page/ui/look/tone.ts';

/**
 * The order here is the order of the tiles and chips.
 */
export const STATUSES = [
  { value: 'pending', label: '待审核', tone: 'warn', icon: Clock },
  { value: 'approved', label: '已批准', tone: 'good', icon: Check },
  { value: 'adjusted', label: '已调整', tone: 'info', icon: Pencil },
  { value: 'rejected', label: '已否决', tone: 'bad', icon: X },
] as const;

export function ProposalStatusBadge({ status }: { status: string }) {
  const look = STATUSES.find(({ value }) => value === status);
  if (!look) return <Badge>{status || '—'}</Badge>;
  return (
    <Badge tone={look.tone}>
      <look.icon aria-hidden className="size-3" />
      {look.label}
    </Badge>
  );
}

const ACTIONS = {
  buy: { tone: 'good', icon: TrendingUp },
  sell: { tone: 'bad', icon: TrendingDown },
} as const;

export function TradeActionBadge({ action }: { action: string }) {
  // Case does not matter: "BUY" finds buy. Another action, such as "hold", gets the neutral look
  // and still reads HOLD.
  const { tone, icon: Icon } = lookUp(ACTIONS, action.toLowerCase()) ?? {
    tone: 'neutral',
    icon: Minus,
  };
  return (
    <Badge tone={tone}>
      <Icon aria-hidden className="size-3" />
      {action.toUpperCase() || '—'}
    </Badge>
  );
}

/**
 * The sign is dropped, since the label already tells loss from profit: -0.07 reads 7.0%. A missing
 * level is passed on as undefined.
 */
const formatAbsPercent = (level: number | undefined) => formatPercent(level && Math.abs(level), 1);

export function Level({
  label,
  level,
  tone,
}: {
  label: string;
  level: number | undefined;
  tone: Tone;
}) {
  return (
    <LabelValueTile
      label={label}
      value={<span className={toneText[tone]}>{formatAbsPercent(level)}</span>}
    />
  );
}

/**
 * Text that does not parse as a time is cut to its first 16 characters rather than lost. Empty
 * text goes to the formatter.
 */
export const formatProposalTime = (time: string): string =>
  time && Number.isNaN(Date.parse(time)) ? time.slice(0, 16) : formatShortDateTime(time);
