import { parentPort } from 'node:worker_threads';
import { errorMessage } from '../error-message.ts';

export type WorkerReply<Output> = { output: Output } | { error: string };

/** The last line of a `*.worker.ts`: answers each job with what `work` returns or throws. */
export function serve<Input, Output>(work: (input: Input) => Output | Promise<Output>): void {
  const reply = (message: WorkerReply<Output>): void => parentPort?.postMessage(message, []);
  const answer = async (input: Input): Promise<void> => {
    try {
      reply({ output: await work(input) });
    } catch (error) {
      reply({ error: errorMessage(error) });
    }
  };
  parentPort?.on('message', (input: Input) => void answer(input));
}
