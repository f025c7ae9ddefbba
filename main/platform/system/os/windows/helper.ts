/*
 * Runs one task in a separate process, so that a crash there leaves this one running. The order
 * goes to the helper as JSON on its input, and one JSON answer comes back on its output.
 */
import { join } from 'node:path';
import { runProgram } from '#main/support/programs/run-program.ts';
import { letOthersComeForward } from './foreground.ts';
import type { Order, Tasks } from './helper.worker.ts';

type Input<Task extends keyof Tasks> = Parameters<Tasks[Task]>[0];

/** Lets the helper process do something and answers its result. */
export async function ask<Task extends keyof Tasks>(
  task: Task,
  input: Input<Task>,
  { owner, signal }: { owner?: Order['owner']; signal?: AbortSignal } = {},
): Promise<ReturnType<Tasks[Task]>> {
  // Comes before the start of the helper, whose windows need the right to come forward.
  letOthersComeForward();
  const file = join(import.meta.dirname, 'platform', 'system', 'os', 'windows', 'helper.worker.js');
  const order: Order = { task, input, owner };
  const { text } = await runProgram(process.execPath, [file], {
    input: JSON.stringify(order),
    // Users may leave a dialog open over lunch.
    timeout: Infinity,
    signal,
  });
  // A task without a result answers `{}`, since JSON drops undefined; only `error` tells of a
  // failure.
  const said = JSON.parse(text) as { result: ReturnType<Tasks[Task]>; error?: string };
  if (said.error !== undefined) throw new Error(said.error);
  return said.result;
}
