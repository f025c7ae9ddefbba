// `npm test`: builds, checks and tests everything. Names of files or tests can follow.
import { spawnSync } from 'node:child_process';
import { ensureBuilt, ensurePackages, ensureSystem } from './set-up.mjs';

ensurePackages();
ensureSystem({ tests: true });

const step = (name, args) => {
  const { status } = spawnSync('npx', ['--no-install', name, ...args], {
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (status !== 0) process.exit(status ?? 1);
};

if (process.platform === 'win32') {
  console.log(
    '在 Windows 上略过需要 Linux 的测试：窗口测试，以及用到链接、信号、替身脚本或 Office 校验器的测试。',
  );
}

step('tsc', ['-b']);
step('oxlint', ['--type-aware']);
step('oxfmt', ['--check']);
await ensureBuilt();
step('vitest', ['run', ...process.argv.slice(2)]);
