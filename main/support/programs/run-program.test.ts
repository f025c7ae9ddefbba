/*
 * Runs real `sh` commands against `runProgram` to check both sides of its time limit.
 */
import { expect, test } from 'vitest';
import { runProgram } from './run-program.ts';

const shell = (script: string, timeout: number) => runProgram('sh', ['-c', script], { timeout });

test.runIf(process.platform !== 'win32')(
  'the time limit holds whatever the program has started, and does not undo its success',
  async () => {
    const began = Date.now();
    await expect(shell('sleep 20; true', 200)).rejects.toThrow('没有完成');
    // `sh` exits with 0 at once, but the background `sleep` keeps the output open: the limit
    // closes it and the success stands.
    await expect(shell('sleep 20 & echo done', 2000)).resolves.toMatchObject({ text: 'done\n' });
    expect(Date.now() - began).toBeLessThan(10_000);
  },
);
