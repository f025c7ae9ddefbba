import { expect, test } from 'vitest';
import { quoted } from './windows.ts';

test.each([
  ['C:\\Program Files\\node.exe', '"C:\\Program Files\\node.exe"'],
  ['D:\\', '"D:\\\\"'],
  ['say "hi"', '"say \\"hi\\""'],
  ['\\"', '"\\\\\\""'],
])('%s on a command line', (part, line) => {
  expect(quoted(part)).toBe(line);
});
