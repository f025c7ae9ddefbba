/*
 * Drives real threads through `inWorker` with a trial worker that answers with its thread's id.
 * Equal answers therefore mean a shared thread, different ones two threads, and a larger one a
 * replacement. Each test makes its own runner, and the threads are ended after each.
 */
import { afterEach, expect, test } from 'vitest';
import { inWorker, stopWorkers } from './run-worker.ts';

const trial = (timeoutMs = 50_000, threads = 1) =>
  inWorker<string, number>(
    'support/workers/testing/trial.worker.ts',
    { timeoutMs, memoryMb: 200 },
    threads,
  );

afterEach(stopWorkers);

test('jobs share one thread, and one that throws fails alone', async () => {
  const run = trial();
  const [first, failed, last] = await Promise.allSettled([run(''), run('throw'), run('')]);
  expect(failed).toMatchObject({ reason: { message: '文件已损坏' } });
  expect(first.status).toBe('fulfilled');
  expect(last).toEqual(first);
});

test('two jobs have a thread each, and the memory of one is not held against the other', async () => {
  const run = trial(50_000, 2);
  // The second call finds the first lane with one job and takes the empty one. Each job keeps 150
  // MB, which has to fit the room granted to both together.
  const [first, second] = await Promise.all([run('much'), run('much')]);
  expect(first).not.toBe(second);
});

test.each([
  ['objects', '内存超出上限'],
  ['buffers', '内存超出上限'],
  ['exit', '处理已中止'],
])('a thread lost to %s is replaced for the next job', async (job, message) => {
  const run = trial();
  const before = await run('');
  await expect(run(job)).rejects.toThrow(message);
  expect(await run('')).toBeGreaterThan(before);
});

test('a job that never ends is stopped at its deadline', async () => {
  await expect(trial(500)('spin')).rejects.toThrow('未能在 0.5 秒内完成');
});
