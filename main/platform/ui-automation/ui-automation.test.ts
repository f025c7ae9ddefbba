import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { desktopSource, uiAutomationThrough } from './index.ts';
import { compileDesktop } from './testing/mono.ts';

// What the script does to a window is tested through the channels, in `automation/accessibility/`.

test.runIf(process.platform === 'linux')(
  'the branch for Windows is ASCII and compiles as C# 5',
  async () => {
    expect(readFileSync(desktopSource()).every((byte) => byte < 128)).toBe(true);
    await expect(compileDesktop('-r:System.Windows.Forms')).resolves.toMatch(/\.exe$/);
  },
);

test.each([
  ['', '界面自动化没有返回可识别的结果'],
  ['console.log("Windows PowerShell")', '界面自动化没有返回可识别的结果'],
  ['console.error("Add-Type failed"); process.exitCode = 1', 'Add-Type failed'],
  ['process.exitCode = 3', '以代码 3 结束'],
])('a launcher that gives no answer is a failure: %s', async (script, error) => {
  const run = uiAutomationThrough(process.execPath, ['-e', script]);
  await expect(run({ task: 'read', processes: [] })).rejects.toThrow(error);
});
