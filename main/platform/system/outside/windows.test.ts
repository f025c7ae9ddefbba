import { runInNewContext } from 'node:vm';
import { expect, test } from 'vitest';
import { hiddenStarter, quoted } from './windows.ts';

// Backslashes count double only before a quote: `D:\` ends in two, or the last would escape the
// closing quote.
test.each([
  ['C:\\Program Files\\node.exe', '"C:\\Program Files\\node.exe"'],
  ['D:\\', '"D:\\\\"'],
  ['say "hi"', '"say \\"hi\\""'],
  ['\\"', '"\\\\\\""'],
])('%s on a command line', (part, line) => {
  expect(quoted(part)).toBe(line);
});

test('a link starts the program hidden, and is one argument whatever it holds', () => {
  const script = hiddenStarter(['C:\\Node\\node.exe', 'C:\\Users\\王芳\\start.js']);
  expect(script).toMatch(/^[\n -~]+$/);
  const started: unknown[][] = [];
  runInNewContext(script, {
    WScript: { Arguments: () => 'kiv-desktop://auth?name=%E7%8E%8B" --inspect \\' },
    ActiveXObject: class {
      ShellExecute = (...order: unknown[]) => started.push(order);
    },
  });
  // The quote and the backslash of the link arrive as `%22` and `%5C`, so neither can end the
  // argument early.
  const line = '"C:\\Users\\王芳\\start.js" "kiv-desktop://auth?name=%E7%8E%8B%22 --inspect %5C"';
  expect(started).toEqual([['C:\\Node\\node.exe', line, '', 'open', 0]]);
});
