/*
 * Answers a job with the id of its thread, or fails in the way that the job's name asks for.
 */
import { threadId } from 'node:worker_threads';
import { serve } from '../serve.ts';

/**
 * Outlives the single job, so nothing pushed here can be freed and memory grows until a limit ends
 * the thread.
 */
const kept: unknown[] = [];

serve((job: string) => {
  if (job === 'throw') throw new Error('文件已损坏');
  if (job === 'exit') process.exit(1);
  if (job === 'spin') for (;;);
  if (job === 'objects') for (;;) kept.push(Array.from({ length: 1e5 }, Math.random));
  if (job === 'buffers') for (;;) kept.push(Buffer.alloc(2 ** 20, 1));
  if (job === 'much') {
    kept.push(Buffer.alloc(150 * 2 ** 20, 1));
    // Long enough to be looked at beside another.
    Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 500);
  }
  return threadId;
});
