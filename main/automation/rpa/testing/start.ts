import { execFileSync } from 'node:child_process';
import { mkdirSync, readFileSync, symlinkSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import { freshComponent } from '../../testing/fresh.ts';

let interpreter: string | undefined;

/**
 * The component with the real interpreter, which is found as `python3` only, and with the recording
 * libraries of `modules/`. `calls` tells what they were asked to do, `fail` orders one of their faults.
 */
export async function startRpa() {
  interpreter ??= execFileSync('python3', ['-c', 'import sys; print(sys.executable)'])
    .toString()
    .trim();
  const started = await freshComponent('rpa', async (window) => {
    const component = await import('../channels.ts');
    component.setupRpaBridgeIPC();
    component.setRpaMainWindow(window);
    onTestFinished(component.stopRpa);
  });
  const { root, others } = started.desktop;
  const [programs, log] = [join(root, 'bin'), join(root, 'calls')];
  mkdirSync(programs);
  symlinkSync(interpreter, join(programs, 'python3'));
  writeFileSync(log, '');
  vi.stubEnv('PATH', programs);
  vi.stubEnv('PYTHONPATH', join(import.meta.dirname, 'modules'));
  vi.stubEnv('PYTHONDONTWRITEBYTECODE', '1');
  vi.stubEnv('STAND_IN_LOG', log);
  onTestFinished(() => void vi.unstubAllEnvs());
  others.foreground = { app: 'JST', title: '聚水潭 - 订单', pid: 1 };
  return {
    ...started,
    calls: () =>
      readFileSync(log, 'utf8')
        .split('\n')
        .slice(0, -1)
        .map((line) => JSON.parse(line) as unknown[]),
    fail: (fault: string) => void vi.stubEnv('STAND_IN_FAULTS', fault),
  };
}

/** With the libraries checked, and a user who will agree to the first question. */
export async function readyRpa() {
  const started = await startRpa();
  await started.call('status');
  started.desktop.presses.push(1);
  return started;
}
