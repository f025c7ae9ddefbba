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

step('tsc', ['-b']);
step('oxlint', ['--type-aware']);
step('oxfmt', ['--check']);
await ensureBuilt();
step('vitest', ['run', ...process.argv.slice(2)]);
