/*
 * Turns the trackers that a query returns into one notice about the user's holdings. The alerts of
 * all trackers are flattened into a single list, of which the first few are shown and the rest
 * only counted. There are three outcomes: nothing without trackers, a good notice when no tracker
 * has an alert, and otherwise the list.
 */
import { Eye, TriangleAlert } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { trackersQuery, type TrackerAlert, type TrackerEntry } from '../api.ts';

/**
 * With 7 alerts the badge says 7, five are listed and the last line mentions 2 more.
 */
const MOST_SHOWN = 5;

/**
 * The keys also decide which signals raise an alert by themselves, so a new entry changes more
 * than the look.
 */
const ALARMS = {
  critical: { icon: TriangleAlert, label: '危险', tone: 'bad' },
  bearish: { icon: TriangleAlert, label: '看空', tone: 'warn' },
} as const;
const HINT = { icon: Eye, label: '提示', tone: 'neutral' } as const;

function alertsOf({ ticker, signal, alerts }: TrackerEntry): TrackerAlert[] {
  // An alert that names no ticker takes that of its tracker.
  if (alerts.length > 0) return alerts.map((one) => ({ ...one, ticker: one.ticker || ticker }));
  // Without alerts of its own, a tracker is reported only if its signal is one of the alarms.
  if (!lookUp(ALARMS, signal)) return [];
  return [{ ticker, signal, message: `${ticker} 触发 ${signal} 信号` }];
}

/** What the watch over the user's holdings has found. A failed request says nothing, least of all that all is well. */
export function TrackerAlerts() {
  const { data: trackers = [] } = useQuery(trackersQuery);
  const alerts = trackers.flatMap(alertsOf);
  // This has to come before the next test: while loading or after a failure the list is empty too,
  // and would be announced as 0 holdings in good order.
  if (trackers.length === 0) return null;
  if (alerts.length === 0)
    return <Notice tone="good">持仓巡检正常，{trackers.length} 个标的无告警信号</Notice>;
  return (
    <Notice tone="bad">
      <div className="flex items-center justify-between gap-2">
        <h2 className="font-strong">持仓巡检告警</h2>
        <Badge tone="bad">{alerts.length} 条</Badge>
      </div>
      <ul aria-label="持仓巡检告警" className="my-1 space-y-1">
        {alerts.slice(0, MOST_SHOWN).map(({ ticker, signal, message }, index) => {
          // An alert with any other signal is still listed, as a neutral hint.
          const { icon: Icon, label, tone } = lookUp(ALARMS, signal) ?? HINT;
          return (
            <li key={index} className="flex items-center gap-2">
              <Icon aria-hidden className={toneText[tone]} />
              <span className="min-w-14 shrink-0 font-mono">{ticker}</span>
              <span className="min-w-0 flex-1">{message}</span>
              <Badge tone={tone}>{label}</Badge>
            </li>
          );
        })}
      </ul>
      {alerts.length > MOST_SHOWN && (
        <p className="text-caption text-muted">
          还有 {alerts.length - MOST_SHOWN} 条告警，查看组合详情
        </p>
      )}
    </Notice>
  );
}
