/*
 * Checks with fake timers when `watchPulse` reports a page that has stopped answering.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { watchPulse } from './pulse.ts';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('the user is told of a page that hangs, once at a time, and not of a slow or sleeping one', async () => {
  let answer = (): void => {};
  const onHanging = vi.fn(() => Promise.resolve());
  // A new question replaces `answer`, so calling it settles the latest one.
  watchPulse(() => new Promise<void>((resolve) => (answer = resolve)), onHanging);
  const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);

  for (let time = 0; time < 5; time += 1) {
    await pass(15);
    answer();
  }
  expect(onHanging).not.toHaveBeenCalled();
  let close = (): void => {};
  // The report now stays open until `close` is called, and meanwhile two minutes of silence may
  // bring no second one.
  onHanging.mockImplementation(() => new Promise<void>((resolve) => (close = resolve)));
  await pass(120);
  expect(onHanging).toHaveBeenCalledOnce();
  close();
  await pass(25);
  expect(onHanging).toHaveBeenCalledTimes(2);
  close();
  answer();
  await pass(10);
  expect(onHanging).toHaveBeenCalledTimes(2);
});
