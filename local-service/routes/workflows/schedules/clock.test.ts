/*
 * Pins down when a task is due and that the running service acts on it. The table tests isDue
 * alone with one-minute windows; the last test starts the service under a faked clock and watches
 * a task's history.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { startService } from '#local-service/server.ts';
import { isDue } from './clock.ts';
import type { Task } from './records.ts';

const task = (timing: Partial<Task>): Task => ({
  schedule_id: 's',
  name: '对账',
  status: 'active',
  preferred_hour: 9,
  preferred_minute: 5,
  total_runs: 0,
  self_healed_runs: 0,
  history: [],
  ...timing,
});

afterEach(() => void vi.useRealTimers());

// 2026-03-02 is a Monday.
test.each([
  [{}, '2026-03-02 09:05', '2026-03-02 09:06'],
  [{ frequency: 'hourly' }, '2026-03-02 14:05', '2026-03-02 14:06'],
  [{ frequency: 'weekdays' }, '2026-03-06 09:05', '2026-03-07 09:05'],
  [{ frequency: 'weekly' }, '2026-03-02 09:05', '2026-03-03 09:05'],
  [{ frequency: 'daily', weekdays: [0, 6] }, '2026-03-08 09:05', '2026-03-07 09:05'],
  [{ frequency: 'daily', monthdays: [31] }, '2026-03-31 09:05', '2026-04-01 09:05'],
  [{ frequency: 'biweekly' }, '2026-03-15 09:05', '2026-03-14 09:05'],
  [{ frequency: 'quarterly' }, '2026-04-01 09:05', '2026-03-01 09:05'],
  [{ frequency: 'custom', cron_expr: '30 8 * * 0' }, '2026-03-08 08:30', '2026-03-08 09:05'],
])('%j is due at %s, not at %s', (timing, at, not) => {
  // Each window is the minute ending at the given time. The first row shows that its start is
  // excluded: 09:05 to 09:06 isn't due for 09:05. The weekdays row counts from Monday as 0, so [0,
  // 6] takes Sunday the 8th but not Saturday the 7th.
  const due = (minute: string, more = {}) => {
    const now = new Date(minute);
    return isDue(task({ ...timing, ...more }), new Date(now.getTime() - 60_000), now);
  };
  expect([due(at), due(not), due(at, { status: 'paused' })]).toEqual([true, false, false]);
});

test('a task without a possible timing harms no other', () => {
  // A whole day is covered, so any daily time read from "soon" would show up.
  const day = [new Date('2026-03-02'), new Date('2026-03-03')] as const;
  expect(isDue(task({ frequency: 'custom', cron_expr: 'soon' }), ...day)).toBe(false);
});

test('the service runs what is due, once, until it is closed', async () => {
  vi.useFakeTimers({
    now: new Date('2026-03-02 09:04:30'),
    toFake: ['setTimeout', 'clearTimeout', 'Date'],
  });
  const service = await startService();
  const lists = service.store.of<Task[]>('scheduled-tasks:u');
  const due = task({});
  lists['finance'] = [due, task({ preferred_hour: 10 })];
  // Runs from 09:04:30 to 09:07:30, past 09:05 but well short of the second task's 10:05.
  vi.advanceTimersByTime(180_000);
  expect(due.history).toMatchObject([{ trigger_source: 'schedule' }]);
  expect(lists['finance'][1]?.history).toEqual([]);
  await service.close();
  // Passes 09:05 of the next day, when a timer still alive would add a second entry.
  vi.advanceTimersByTime(24 * 3600_000);
  expect(due.history).toHaveLength(1);
});
