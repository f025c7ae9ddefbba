import { mkdirSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { vi } from 'vitest';
import { freshComponent } from '../../automation/testing/fresh.ts';

export function put(path: string, content = '内容'): string {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content, { mode: 0o755 });
  return path;
}

/** The bridge on a desktop in memory, with a search path that holds only what the test installs. */
export async function startBridge() {
  const bridge = await freshComponent('localApp', async (window) => {
    const component = await import('../channels.ts');
    component.setupLocalAppBridgeIPC();
    component.setMainWindow(window);
  });
  const { root, platform } = bridge.desktop;
  const bin = join(root, 'bin');
  const data = join(platform.folders.documents, 'Kiv Zidever');
  vi.stubEnv('PATH', bin);
  return {
    ...bridge,
    ...bridge.desktop.recorded,
    ...platform.folders,
    platform,
    root,
    bin,
    data,
    exportsDir: join(data, 'exports'),
    /** Unless told otherwise, the program prints its arguments, each on a line. */
    install: (name: string, script = String.raw`printf '%s\n' "$@"`) =>
      put(join(bin, name), `#!/bin/sh\n${script}`),
    agree: () => void bridge.desktop.presses.push(1),
  };
}

export const refused = (error: unknown) => ({ success: false, error });
