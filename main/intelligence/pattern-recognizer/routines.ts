import type { DetectedPattern } from '#bridge/records/behavior.ts';
import type { DatabaseAdapter } from '../../storage/database/adapter.ts';
import { eachStretch } from '../../storage/tables/behavior-events.ts';
import { daysAgo } from '../../support/values/days-ago.ts';
import { hashString } from './hash.ts';
import { matchSolutionPattern, suggestionOf } from './rules.ts';

const DAYS = 30;
const MIN_COUNT = 4;
const ROUTINES_AT_MOST = 10;
const AI_MINUTES = 2;

const DAY_NAMES = ['周日', '周一', '周二', '周三', '周四', '周五', '周六'];

/** The desktop, the search and the start menu of Windows, which writes their names in mixed case. */
const SHELL = new Set(['explorer', 'searchhost', 'shellexperiencehost', 'startmenuexperiencehost']);

interface Slot {
  key: string;
  app: string;
  day: number;
  hour: number;
  count: number;
  totalMs: number;
}

function patternOf({ key, app, day, hour, count, totalMs }: Slot, since: Date): DetectedPattern {
  const when = `${DAY_NAMES[day]} ${hour}:00`;
  const avgDurationMs = Math.round(totalMs / count);
  return {
    id: `time_${hashString(key)}`,
    type: 'time_routine',
    label: `${when} 例行：${app}`,
    description: `过去 30 天，您在${when} 左右 ${count} 次使用 ${app}`,
    apps: [app],
    frequency: count,
    avgDurationMs,
    confidence: Math.min(count * 6, 80) / 100,
    ...suggestionOf(matchSolutionPattern([app]), avgDurationMs, AI_MINUTES),
    status: 'new',
    firstSeenAt: since.toISOString(),
    lastSeenAt: new Date().toISOString(),
  };
}

/** One application at the same weekday and hour. Grouped here: SQLite in memory need not know the time zone. */
export async function analyzeTimeRoutines(
  db: DatabaseAdapter,
  signal: AbortSignal,
): Promise<DetectedPattern[]> {
  const since = daysAgo(DAYS);
  const slots = new Map<string, Slot>();
  await eachStretch(
    db,
    since,
    ({ appName: app, durationMs, timestamp }) => {
      if (SHELL.has(app.toLowerCase())) return;
      const time = new Date(timestamp);
      const [day, hour] = [time.getDay(), time.getHours()];
      const key = `${app}_${day}_${String(hour).padStart(2, '0')}`;
      const slot = slots.get(key) ?? { key, app, day, hour, count: 0, totalMs: 0 };
      slot.count += 1;
      slot.totalMs += durationMs;
      slots.set(key, slot);
    },
    signal,
  );
  return [...slots.values()]
    .filter(({ count }) => count >= MIN_COUNT)
    .toSorted((a, b) => b.count - a.count)
    .slice(0, ROUTINES_AT_MOST)
    .map((slot) => patternOf(slot, since));
}
