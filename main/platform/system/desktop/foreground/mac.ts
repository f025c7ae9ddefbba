import { runProgram } from '#main/support/programs/run-program.ts';
import type { ForegroundWindow, Point } from '#main/platform/platform.ts';

/** The name on the first line and the title behind it, so that a title may hold anything. */
const script = `
tell application "System Events"
  set frontProcess to first application process whose frontmost is true
  set appName to name of frontProcess
  set windowTitle to ""
  try
    set windowTitle to "" & (name of front window of frontProcess)
  end try
end tell
return appName & linefeed & windowTitle`;

async function ask(): Promise<ForegroundWindow | undefined> {
  const { text } = await runProgram('/usr/bin/osascript', ['-e', script], { timeout: 3000 });
  const [app, ...title] = text.replace(/\n$/, '').split('\n');
  return app ? { app, title: title.join('\n'), pid: 0 } : undefined;
}

let asking: ReturnType<typeof ask> | undefined;

/** Who asks while an answer is on its way shares it. */
export const foregroundOnMac = (): ReturnType<typeof ask> =>
  (asking ??= ask().finally(() => (asking = undefined)));

/** The windows on the screen, front to back, and the pointer counted from the top as they are. */
const listWindows = `ObjC.import('Cocoa');
const { x, y } = $.NSEvent.mouseLocation;
const top = $.NSScreen.screens.objectAtIndex(0).frame.size.height;
const windows = ObjC.deepUnwrap(ObjC.castRefToObject($.CGWindowListCopyWindowInfo(1, 0)));
JSON.stringify({ pointer: { x, y: top - y }, windows });`;

/** From here up lie the system's own, of which the Dock's covers the whole screen unseen. */
const DOCK_LAYER = 20;

interface ListedWindow {
  kCGWindowOwnerName?: string;
  /** Only with the right to record the screen. */
  kCGWindowName?: string;
  kCGWindowLayer: number;
  kCGWindowBounds: { X: number; Y: number; Width: number; Height: number };
}

export async function windowAtOnMac(point?: Point): Promise<ForegroundWindow | undefined> {
  const args = ['-l', 'JavaScript', '-e', listWindows];
  const { text } = await runProgram('/usr/bin/osascript', args, { timeout: 3000 });
  const { pointer, windows } = JSON.parse(text) as { pointer: Point; windows: ListedWindow[] };
  const { x, y } = point ?? pointer;
  const hit = windows.find(
    ({ kCGWindowLayer: layer, kCGWindowBounds: { X, Y, Width, Height } }) =>
      layer < DOCK_LAYER && x >= X && x < X + Width && y >= Y && y < Y + Height,
  );
  return hit && { app: hit.kCGWindowOwnerName ?? '', title: hit.kCGWindowName ?? '', pid: 0 };
}
