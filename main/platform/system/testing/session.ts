import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { expect, vi } from 'vitest';
import { runProgram } from '#main/support/programs/run-program.ts';
import { openDisplay } from '../os/linux/display.ts';
import { installed } from '../os/linux/programs.ts';

/** Says why tests of a real desktop can't run here; undefined when they can. */
export const missing = (...programs: string[]): string | undefined =>
  process.platform === 'linux'
    ? programs.find((name) => !installed(name))
    : `${process.platform} has no X11`;

async function firstLine({ stdout }: ChildProcess): Promise<string> {
  const [line] = (await once(createInterface(stdout!), 'line')) as [string];
  stdout!.resume();
  return line;
}

/** A desktop of its own for a test file: home folder, screen, window manager and message bus. */
export async function startSession() {
  const home = mkdtempSync(join(tmpdir(), 'kiv-desktop-'));
  const children: ChildProcess[] = [];
  const before = { ...process.env };

  /** Starts a program in a group of its own, so that what it starts ends with it. */
  const start = (program: string, ...args: string[]): ChildProcess => {
    const child = spawn(program, args, { detached: true, stdio: ['pipe', 'pipe', 'ignore'] });
    children.push(child);
    return child;
  };

  mkdirSync(join(home, 'run'), { mode: 0o700 });
  Object.assign(process.env, {
    HOME: home,
    XDG_RUNTIME_DIR: join(home, 'run'),
    XDG_CONFIG_HOME: join(home, '.config'),
    XDG_DATA_HOME: join(home, '.local', 'share'),
    XDG_CURRENT_DESKTOP: '',
    LC_ALL: 'C.UTF-8',
    NO_AT_BRIDGE: '1',
    GSETTINGS_BACKEND: 'memory',
    GIO_USE_VFS: 'local',
  });
  const size = ['-screen', '0', '1280x800x24', '-nolisten', 'tcp'];
  const screen = start('Xvfb', '-displayfd', '1', ...size);
  process.env['DISPLAY'] = `:${await firstLine(screen)}`;
  const bus = start('dbus-daemon', '--session', '--nofork', '--print-address');
  process.env['DBUS_SESSION_BUS_ADDRESS'] = await firstLine(bus);
  start('openbox');
  // A window that is there before the manager never gets the keyboard.
  const display = openDisplay()!;
  await vi.waitFor(() =>
    expect(display.numbers(display.root, '_NET_SUPPORTING_WM_CHECK')).toHaveLength(1),
  );
  display.close();

  return {
    home,
    start,
    /** Asks the bus about a service. Asking the service itself has the bus start one where none is yet. */
    askBus: async (method: string, ...args: string[]): Promise<string> => {
      const name = 'org.freedesktop.DBus';
      const call = ['--print-reply', `--dest=${name}`, '/', `${name}.${method}`, ...args];
      return (await runProgram('dbus-send', call)).text;
    },
    /** As at a logout. */
    endScreen: async () => {
      screen.kill('SIGKILL');
      await once(screen, 'exit');
    },
    stop: async () => {
      for (const child of children.toReversed()) {
        const gone = child.exitCode === null && child.signalCode === null && once(child, 'exit');
        try {
          process.kill(-child.pid!, 'SIGKILL');
        } catch {
          // It ended by itself.
        }
        await gone;
      }
      process.env = before;
      rmSync(home, { recursive: true, force: true, maxRetries: 5 });
    },
  };
}
