/*
 * Checks on a fake clock that daily work runs once a day, and that a failure doesn't stop the
 * following days.
 */
import { expect, test, vi } from 'vitest';
import { startDaily, stopDaily } from './daily.ts';

test('runs at the start, then once on each new day, also after the machine has slept over some', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 2, 22) });
  const work = vi.fn(async () => {});
  const after = async (hours: number): Promise<number> => {
    await vi.advanceTimersByTimeAsync(hours * 3_600_000);
    return work.mock.calls.length;
  };
  startDaily(work);
  // From 22:00 the clock goes to 23:00, then to 01:00 on the next day, which brings the second
  // run, then to 21:00 on that same day.
  expect([await after(1), await after(2), await after(20)]).toEqual([1, 2, 2]);
  // Moves the clock without firing timers, as sleep does. The next ten-minute check notices the
  // new day.
  vi.setSystemTime(new Date(2026, 2, 9, 8));
  expect(await after(0.5)).toBe(3);
  await stopDaily();
  expect(await after(48)).toBe(3);
  vi.useRealTimers();
});

test('a day on which it failed is not the last', async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 2, 22) });
  vi.spyOn(console, 'error').mockReturnValue();
  const work = vi.fn(async () => {}).mockRejectedValueOnce(new Error('ENOSPC'));
  startDaily(work);
  await vi.advanceTimersByTimeAsync(24 * 3_600_000);
  expect(work).toHaveBeenCalledTimes(2);
  await stopDaily();
  vi.restoreAllMocks();
  vi.useRealTimers();
});
