/*
 * Draws a titled card of dated rows, each with the days left, a name, a line for the date and a
 * coloured status. The list passes its look options on to every row, where statusOf picks one
 * label and tone that colour both the day count and the status badge. Rows stand in the order in
 * which they are given.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { toneText, toneTint, type Hue } from '#page/ui/look/tone.ts';
import type { DeadlineItem } from '../deadlines.ts';
import { TODAY_TEXTS, type TodayTexts } from '../texts.ts';

export interface Pill {
  label: string;
  tone: Hue;
}

/**
 * All are optional: without dateLine a row shows its plain due date, and without kindOf it has no
 * badge for its kind.
 */
interface RowLook {
  dateLine?: (item: DeadlineItem) => string;
  kindOf?: (item: DeadlineItem) => Pill;
  /** Up to how many days a row is due soon, and the word for that. */
  soonWithin?: number;
  soonLabel?: string;
  texts?: TodayTexts;
}

interface DeadlineListProps extends RowLook {
  title: string;
  items: DeadlineItem[];
  demo?: boolean;
  onShowAll?: () => void;
}

/**
 * The case name comes first because the law firm's rows carry no `name`.
 */
export const nameOf = (item: DeadlineItem): string => item.caseName ?? item.name ?? '未命名事项';

export function DeadlineList({ title, items, demo, onShowAll, ...look }: DeadlineListProps) {
  return (
    <Section
      title={title}
      mark={demo && <DemoMark />}
      aside={
        onShowAll && (
          <Button size="small" look="quiet" onClick={onShowAll}>
            查看全部
          </Button>
        )
      }
    >
      <Card flush>
        <ul aria-label={title} className="divide-y divide-line">
          {items.map((item, index) => (
            <DeadlineRow key={index} item={item} {...look} />
          ))}
        </ul>
      </Card>
    </Section>
  );
}

/**
 * The order of the tests matters. Wages due in 5 days but flagged urgent read as urgent, though by
 * the days alone they would only be due soon. A missing count must be caught before the
 * comparisons, which are both false for undefined and would let the row end up as normal.
 */
function statusOf({ urgent, daysLeft }: DeadlineItem, look: RowLook): Pill {
  const { texts = TODAY_TEXTS.simplified, soonWithin = 7, soonLabel = texts.soon } = look;
  if (urgent) return { label: texts.urgent, tone: 'bad' };
  // Neither of these two may read as if there were time.
  if (daysLeft === undefined) return { label: texts.unknown, tone: 'neutral' };
  if (daysLeft < 0) return { label: '已逾期', tone: 'bad' };
  // The limit is included: by default 0 to 7 days are soon, and 8 is normal.
  return daysLeft <= soonWithin
    ? { label: soonLabel, tone: 'warn' }
    : { label: '正常', tone: 'good' };
}

/**
 * A count of 0 is shown as a number; only a missing one becomes a dash, without the word for days.
 */
function DeadlineRow({ item, ...look }: RowLook & { item: DeadlineItem }) {
  const status = statusOf(item, look);
  const kind = look.kindOf?.(item);
  return (
    <li className="flex items-center gap-3 px-4 py-2">
      <span
        className={`inline-flex h-9 w-14 shrink-0 items-center justify-center gap-0.5 rounded-control ${toneText[status.tone]} ${toneTint[status.tone]}`}
      >
        <span className="font-strong tabular-nums">{item.daysLeft ?? '—'}</span>
        {item.daysLeft !== undefined && <span className="text-caption">天</span>}
      </span>
      <div className="min-w-0 flex-1 wrap-anywhere">
        <p>{nameOf(item)}</p>
        <p className="text-caption text-muted">{look.dateLine?.(item) ?? `截止日: ${item.date}`}</p>
      </div>
      {kind && <Badge tone={kind.tone}>{kind.label}</Badge>}
      <Badge tone={status.tone}>{status.label}</Badge>
    </li>
  );
}
