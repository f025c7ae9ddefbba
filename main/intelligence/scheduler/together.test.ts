/*
 * Runs `together` on fake timers to pin how many batches a stream of files makes, and that none is
 * lost, repeated or reordered.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { together } from './together.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  ['copied at once', 200, 0, 1],
  ['copied slowly', 200, 500, 5],
  ['from a scanner, page after page', 100, 3000, 16],
  ['hours apart', 3, 3_600_000, 3],
])('files %s', async (_how, count, apartMs, runs) => {
  const run = vi.fn<(files: number[]) => void>();
  const files = together(run);
  for (let at = 0; at < count; at += 1) {
    files.add(at);
    await vi.advanceTimersByTimeAsync(apartMs);
  }
  await vi.advanceTimersByTimeAsync(20_000);
  expect(run).toHaveBeenCalledTimes(runs);
  // Flattening by two levels strips the argument list and the batch, leaving the files in the
  // order handed on.
  expect(run.mock.calls.flat(2)).toEqual(Array.from({ length: count }, (_, at) => at));
});

test('a clock that is set back holds nothing up', async () => {
  const run = vi.fn();
  const files = together(run);
  files.add(1);
  await vi.advanceTimersByTimeAsync(20_000);
  // Only the date goes back a day. Delays reckoned from it would put the second run a day off.
  vi.setSystemTime(Date.now() - 86_400_000);
  files.add(2);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(run.mock.calls).toEqual([[[1]], [[2]]]);
});
