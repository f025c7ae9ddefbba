/*
 * Drives the saver on fake timers with a write that notes the second at which it succeeded, or
 * throws while the disk counts as full. The asynchronous and the immediate save share that write,
 * so both show up in the same list.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { usePlatform } from '#main/platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '#main/platform/memory.ts';
import { imageSaver, type ImageSaver } from './image-saver.ts';

let desktop: MemoryPlatform;
let saver: ImageSaver;
let diskIsFull: boolean;
/** When something reached the disk, in seconds. */
let written: number[];
let attempts: number;

beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  vi.useFakeTimers();
  const begun = performance.now();
  [diskIsFull, written, attempts] = [false, [], 0];
  const write = (): void => {
    attempts += 1;
    if (diskIsFull) throw new Error('ENOSPC');
    written.push((performance.now() - begun) / 1000);
  };
  saver = imageSaver(async () => write(), write);
});
afterEach(() => vi.useRealTimers());

async function writeSteadily(seconds: number): Promise<void> {
  for (let half = 0; half < seconds * 2; half += 1) {
    saver.scheduleSave();
    await vi.advanceTimersByTimeAsync(500);
  }
}

// Changes come at 0, 0.5 and 1, so the pause ends at 3. The second run goes from 10 to 21.5: saves
// fall at 15 and 20, five seconds after the first unsaved change, and at 23.5 after the pause.
test('a pause of two seconds saves, and so do five seconds without one', async () => {
  await writeSteadily(1.5);
  await vi.advanceTimersByTimeAsync(8500);
  expect(written).toEqual([3]);
  await writeSteadily(12);
  await vi.advanceTimersByTimeAsync(8000);
  expect(written.slice(1)).toEqual([15, 20, 23.5]);
});

test('what cannot be written is said once, tried again and written at last', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  diskIsFull = true;
  await writeSteadily(20);
  // Tries fall at 5, 10, 15 and 20 seconds: new changes don't bring a retry forward. Only the
  // first failure shows a notice, and the recovery adds the second.
  expect(attempts).toBe(4);
  expect(desktop.recorded.notices).toHaveLength(1);
  diskIsFull = false;
  await vi.advanceTimersByTimeAsync(5000);
  expect(written).toHaveLength(1);
  expect(desktop.recorded.notices).toHaveLength(2);
});

test('the end saves what is left, also while a save is under way, and then rests', async () => {
  saver.scheduleSave();
  // The save has written but not yet settled when the end comes, so finish() can't rely on it and
  // writes once more.
  const underWay = saver.flushSave();
  saver.finish();
  await underWay;
  saver.scheduleSave();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(written).toEqual([0, 0]);
});
