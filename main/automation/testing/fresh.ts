import { vi } from 'vitest';
import type { AppWindow } from '../../platform/index.ts';
import { memoryPlatform } from '../../platform/memory.ts';
import { MemoryWindow } from '../../platform/memory-window.ts';

/** A component as just after the program's start: its modules loaded anew, with no state and no calls counted. */
export async function freshComponent(
  namespace: string,
  setUp: (window: AppWindow) => Promise<void>,
) {
  vi.resetModules();
  const desktop = memoryPlatform();
  (await import('../../platform/index.ts')).usePlatform(desktop.platform);
  const window = new MemoryWindow({ path: '/', title: '', width: 1, height: 1, background: '' });
  await setUp(window);
  return {
    desktop,
    window,
    call: <Result>(action: string, ...args: unknown[]) =>
      desktop.call(`${namespace}:${action}`, ...args) as Promise<Result>,
  };
}
