import { native } from './native.ts';

const ANY_PROCESS = -1;

/** Windows lets only the program the user just started put a window in front. It passes that right on. */
export function letOthersComeForward(): void {
  if (process.platform !== 'win32') return;
  try {
    const user32 = native().load('user32.dll');
    user32.func('bool __stdcall AllowSetForegroundWindow(int32 process)')(ANY_PROCESS);
  } catch {
    // The window then only blinks in the task bar.
  }
}
