import { readFileSync, rmSync, writeFileSync } from 'node:fs';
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
  const result = await executePipeline({ steps: [{ action: 'write', params: {} }], outputPath });
  expect(result.outputPath).toBe(join(platform.folders.downloads, '账目 (2).json'));
  expect(readFileSync(outputPath, 'utf8')).toBe('原有内容');
});
