import { setImmediate as nextTurn } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import { Worker } from 'node:worker_threads';
import { isBuilt, shippedFile } from '../source-file.ts';
import type { WorkerReply } from './serve.ts';

interface WorkerLimits {
  /** From the start of a job, not from its place in the queue. */
  timeoutMs: number;
  memoryMb: number;
}

/** A thread stays so long after its last job, with its libraries loaded. */
const IDLE_MS = 30_000;
const MEMORY_CHECK_MS = 100;
/** Room for what a job has just made: a million cells are otherwise moved about again and again. */
const YOUNG_MB = 192;
const TOO_LARGE = '内容过大，处理所需的内存超出上限';

const threads = new Set<Worker>();
/** What each job under way may add to the process, with all that run beside it. */
const rooms = new Set<{ own: number; all: number }>();

function takeRoom(memoryMb: number) {
  const room = { own: memoryMb, all: memoryMb };
  for (const other of rooms) {
    other.all += memoryMb;
    room.all += other.own;
  }
  rooms.add(room);
  return room;
}

function startThread(file: string, memoryMb: number): Worker {
  const resourceLimits = { maxOldGenerationSizeMb: memoryMb, maxYoungGenerationSizeMb: YOUNG_MB };
  if (isBuilt) return new Worker(shippedFile(file.replace(/\.ts$/, '.js')), { resourceLimits });
  const source = JSON.stringify(pathToFileURL(shippedFile(file)).href);
  const load = `import('tsx/esm/api').then(({ register }) => (register(), import(${source})))`;
  return new Worker(load, { eval: true, resourceLimits });
}

function runJob<Output>(thread: Worker, input: unknown, { timeoutMs, memoryMb }: WorkerLimits) {
  let release: (() => void) | undefined;
  return new Promise<WorkerReply<Output>>((resolve, reject) => {
    thread.postMessage(input, []);
    const fail = (message: string): void => reject(new Error(message));
    const deadline = setTimeout(fail, timeoutMs, `处理超时，未能在 ${timeoutMs / 1000} 秒内完成`);
    // The thread's own limit covers its objects only; buffers show in the process's size.
    const before = process.memoryUsage.rss();
    const room = takeRoom(memoryMb + YOUNG_MB);
    const watch = setInterval(() => {
      if (process.memoryUsage.rss() > before + room.all * 2 ** 20) fail(TOO_LARGE);
    }, MEMORY_CHECK_MS);
    const onError = (error: NodeJS.ErrnoException): void =>
      error.code === 'ERR_WORKER_OUT_OF_MEMORY' ? fail(TOO_LARGE) : reject(error);
    const onExit = (): void => fail('处理已中止');
    thread.on('message', resolve).on('error', onError).on('exit', onExit);
    release = () => {
      clearTimeout(deadline);
      clearInterval(watch);
      rooms.delete(room);
      thread.off('message', resolve).off('error', onError).off('exit', onExit);
    };
  }).finally(() => release?.());
}

/** One job after the other. */
function inThread<Input, Output>(
  file: string,
  limits: WorkerLimits,
): (input: Input) => Promise<Output> {
  let thread: Worker | undefined;
  let idle: NodeJS.Timeout | undefined;
  let queue: Promise<unknown> = Promise.resolve();

  function end(ended: Worker): Promise<number> {
    threads.delete(ended);
    return ended.terminate();
  }

  function ready(): Worker {
    if (thread && threads.has(thread)) return thread;
    const started = startThread(file, limits.memoryMb);
    // Between jobs nobody waits for an error, and an unheard one would end the program.
    started.on('error', () => threads.delete(started)).on('exit', () => threads.delete(started));
    started.unref();
    threads.add(started);
    return (thread = started);
  }

  async function run(input: Input): Promise<Output> {
    clearTimeout(idle);
    // Reading a large input has taken a while, and so will copying it: other calls get their turn in between.
    await nextTurn();
    const current = ready();
    const reply = await runJob<Output>(current, input, limits).catch(async (error: unknown) => {
      await end(current);
      throw error;
    });
    idle = setTimeout(() => void end(current), IDLE_MS).unref();
    if ('error' in reply) throw new Error(reply.error);
    return reply.output;
  }

  return (input) => {
    const job = queue.then(() => run(input));
    queue = job.catch(() => undefined);
    return job;
  };
}

/**
 * A function that does its work in a thread, or in several when there are jobs for them. `file` is the path below `main/`
 * of a `*.worker.ts` that calls `serve`. A job that passes a limit fails alone: the next one gets a new thread.
 */
export function inWorker<Input, Output>(
  file: string,
  limits: WorkerLimits,
  atMost = 1,
): (input: Input) => Promise<Output> {
  const lanes = Array.from({ length: atMost }, () => ({
    jobs: 0,
    run: inThread<Input, Output>(file, limits),
  }));
  return async (input) => {
    const lane = lanes.reduce((best, other) => (other.jobs < best.jobs ? other : best));
    lane.jobs += 1;
    return lane.run(input).finally(() => (lane.jobs -= 1));
  };
}

/** Ends every thread; the jobs that they were at fail. */
export async function stopWorkers(): Promise<void> {
  const running = [...threads];
  threads.clear();
  await Promise.all(running.map((thread) => thread.terminate()));
}
