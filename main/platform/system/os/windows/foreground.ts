import { native } from '../native.ts';

const MOVE = 1;
const ANY_PROCESS = -1;

/**
 * Windows lets only the program that the user touched last put a window in front. Ours are the browser's, and what we
 * open is somebody else's: a mouse movement by nothing gives us that right, and then we pass it on.
 */
export function letOthersComeForward(): void {
  if (process.platform !== 'win32') return;
  try {
    const user32 = native().load('user32.dll');
    user32.func('void __stdcall mouse_event(uint32, uint32, uint32, uint32, uintptr)')(
      MOVE,
      0,
      0,
      0,
      0,
    );
    user32.func('bool __stdcall AllowSetForegroundWindow(int32 process)')(ANY_PROCESS);
  } catch {
    // The window then only blinks in the task bar.
  }
}
