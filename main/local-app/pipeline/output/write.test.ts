/*
 * Checks how `writeOutput` falls back to simpler forms when writing fails. A stub stands in for
 * the worker, records each job and fails as often as `failures` says.
 */
import { expect, test, vi } from 'vitest';
import { writeOutput, type WriteJob } from './write.ts';

const jobs: WriteJob[] = [];
let failures = 0;

vi.mock('../../../support/workers/run-worker.ts', () => ({
  inWorker: () => (job: WriteJob) => {
    jobs.push(job);
    // The job is already counted here: with `failures` at 2, the first two calls fail and the
    // third, the CSV form, succeeds.
    if (jobs.length <= failures) throw new Error('处理超时');
    return Promise.resolve({ bytes: new Uint8Array(), warnings: job.content.warnings });
  },
}));

const content = { datum: [{ answer: '已阅' }], title: '报告', theme: 'kiv', warnings: ['少一份'] };

test.each([
  [0, 'docx', ['少一份']],
  [1, 'docx', ['少一份', '排版未能完成，内容以纯文本写入（处理超时）']],
  [2, 'csv', ['少一份', '文档未能生成，内容已存为 CSV 表格（处理超时）']],
])('after %i failures the answers are in a %s file', async (count, format, warnings) => {
  failures = count;
  jobs.length = 0;
  const written = await writeOutput('docx', content, new AbortController().signal);
  expect(written).toMatchObject({ format, warnings });
});

test('nothing is tried again once the program quits', async () => {
  failures = 9;
  jobs.length = 0;
  const quitting = new AbortController();
  quitting.abort(new Error('程序正在退出'));
  await expect(writeOutput('docx', content, quitting.signal)).rejects.toThrow('程序正在退出');
  // The signal is checked before each attempt, so not even the first job was handed over.
  expect(jobs).toEqual([]);
});
