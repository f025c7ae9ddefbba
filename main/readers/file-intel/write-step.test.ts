/*
 * Checks the names under which a pipeline's `write` step saves its file. Each test sets up a
 * platform in a folder of its own, makes it the current one before the pipeline runs, and removes
 * the folder afterwards.
 */
import { readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import { executePipeline } from './pipeline.ts';

test('a pipeline writes beside a file that is there, not over it', async () => {
  const { platform, root } = memoryPlatform();
  onTestFinished(() => rmSync(root, { recursive: true }));
  usePlatform(platform);
  const outputPath = join(platform.folders.downloads, '账目.json');
  writeFileSync(outputPath, '原有内容');
  // Here the path comes from the request, not from the step. Without a `read` there is no data,
  // and `null` is written.
  const result = await executePipeline({ steps: [{ action: 'write', params: {} }], outputPath });
  expect(result.outputPath).toBe(join(platform.folders.downloads, '账目 (2).json'));
  expect(readFileSync(outputPath, 'utf8')).toBe('原有内容');
});

// The ending decides what a double click does. A foreign ending gets .json added, a colon becomes
// an underscore, the invisible character and the trailing blank go, and .JSON in capitals is good
// enough.
test.each([
  ['汇总.html', '汇总.html.json'],
  ['汇总.xlsx.bat', '汇总.xlsx.bat.json'],
  ['run.cmd:a.json', 'run.cmd_a.json'],
  ['汇总.JSON', '汇总.JSON'],
  ['汇总.json\u200b.hta ', '汇总.json.hta.json'],
])('what a pipeline writes is JSON by its name too: %j becomes %s', async (wanted, name) => {
  const { platform, root } = memoryPlatform();
  onTestFinished(() => rmSync(root, { recursive: true }));
  usePlatform(platform);
  const params = { outputPath: join(platform.folders.downloads, wanted) };
  await executePipeline({ steps: [{ action: 'write', params }] });
  expect(readdirSync(platform.folders.downloads)).toEqual([name]);
});
