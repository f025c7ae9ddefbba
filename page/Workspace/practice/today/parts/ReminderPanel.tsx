/*
 * Lifts the urgent rows out of a dashboard's list into a notice, each with its name and the time
 * left. Callers can replace either text through `what` and `when`; the law firm, for one, adds the
 * type to the name.
 */
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { DeadlineItem } from '../deadlines.ts';
import { TODAY_TEXTS, type TodayTexts } from '../texts.ts';
import { nameOf } from './DeadlineList.tsx';

function timeLeft({ daysLeft, date }: DeadlineItem, texts: TodayTexts): string {
  // Without a count only the date can be given.
  if (daysLeft === undefined) return `截止日: ${date}`;
  // The sign is turned for overdue rows: -3 reads as 3 days overdue. The due day itself still
  // counts as remaining, with 0 days.
  return daysLeft < 0 ? `已逾期 ${-daysLeft} 天（${date}截止）` : texts.remaining(daysLeft, date);
}

interface ReminderPanelProps {
  title: string;
  /** The whole list: the urgent ones are shown, and without any there is no panel. */
  items: DeadlineItem[];
  tone?: 'warn' | 'bad';
  demo?: boolean;
  what?: (item: DeadlineItem) => string;
  when?: (item: DeadlineItem, texts: TodayTexts) => string;
  texts?: TodayTexts;
}

export function ReminderPanel({ title, items, tone = 'warn', demo, ...props }: ReminderPanelProps) {
  const { what = nameOf, when = timeLeft, texts = TODAY_TEXTS.simplified } = props;
  const urgent = items.filter((item) => item.urgent);
  // Returning null also drops the title, so no empty notice is left behind.
  if (urgent.length === 0) return null;
  return (
    <Notice tone={tone}>
      <div className="flex items-center gap-2">
        <h2 className="font-strong">{title}</h2>
        {demo && <DemoMark />}
      </div>
      <ul aria-label={title} className="my-1 space-y-1">
        {urgent.map((item, index) => (
          <li key={index} className="flex flex-wrap justify-between gap-x-4">
            <span>{what(item)}</span>
            <span className="tabular-nums">{when(item, texts)}</span>
          </li>
        ))}
      </ul>
    </Notice>
  );
}
