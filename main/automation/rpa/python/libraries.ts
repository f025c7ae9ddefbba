import type { PythonInfo, RpaDepsStatus, RpaStatus } from '#bridge/automation/rpa.ts';
import { attempt } from '#main/platform/register.ts';
import { proxyFor } from '#main/support/fetch/outside.ts';
import { runPython, runScript } from './run.ts';
import { CANCELLED, mayInstall } from '../questions.ts';
import { known } from '../state.ts';

/** Fixed, so that a new release runs on no user's machine unseen. */
const PACKAGES = [
  'pyautogui==0.9.54',
  'pywinauto==0.6.9',
  // No one release of it is built for both old and new interpreters.
  'Pillow==11.3.0; python_version < "3.14"',
  'Pillow==13.0.0; python_version >= "3.14"',
  // Finding an image with a confidence needs it.
  'opencv-python==4.11.0.86',
];

export async function detectPython(): Promise<PythonInfo> {
  for (const command of ['python', 'python3', 'py']) {
    try {
      const { version, path } = await runScript<PythonInfo>(
        { task: 'about' },
        { command, timeout: 5000 },
      );
      known.pythonPath = command;
      return { available: true, version, path };
    } catch {
      // Not there, or only the placeholder that Windows ships: on to the next.
    }
  }
  return { available: false };
}

type Importable = Pick<RpaDepsStatus, 'pyautogui' | 'pywinauto' | 'pillow'>;

export async function checkRpaDeps(): Promise<RpaDepsStatus> {
  const found = await runScript<Importable>({ task: 'libraries' }, { timeout: 10_000 }).catch(
    () => undefined,
  );
  const { pyautogui = false, pywinauto = false, pillow = false } = found ?? {};
  // A check that failed has shown nothing to be missing.
  const shown = found ? Object.entries({ pyautogui, pywinauto, Pillow: pillow }) : [];
  const missing = shown.filter(([, there]) => !there).map(([name]) => name);
  known.rpaAvailable = pyautogui && pillow;
  return { available: known.rpaAvailable, pyautogui, pywinauto, pillow, missing };
}

export async function installRpaDeps(): Promise<{ success: boolean; error?: string }> {
  const result = await attempt(async () => {
    if (!(await mayInstall())) throw new Error(CANCELLED);
    // Python finds no proxy that only a company's script names.
    const proxy = await proxyFor(new URL('https://www.python.org'));
    const way = proxy ? ['--proxy', proxy.href] : [];
    const args = ['-m', 'pip', 'install', ...PACKAGES, '--user', '-q', ...way];
    await runPython(args, { timeout: 120_000 });
    known.rpaAvailable = true;
    return { success: true as const };
  });
  return result.success ? result : { success: false, error: result.error || '安装失败或超时' };
}

export async function getRpaStatus(): Promise<RpaStatus> {
  const { available, version } = await detectPython();
  const deps = available ? await checkRpaDeps() : null;
  return {
    pythonAvailable: available,
    pythonVersion: version,
    rpaAvailable: known.rpaAvailable,
    deps,
  };
}
