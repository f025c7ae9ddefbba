/*
 * Finds the work area of the monitor under the pointer and converts it from the monitor's pixels.
 * Each answer feeds the next call: pointer, monitor, its area, its DPI.
 */
import type { Bounds } from '#main/platform/platform.ts';
import { native } from '../../os/native.ts';

const NEAREST = 2;
const USUAL_DPI = 96;

/** In the units in which windows are placed, whether or not this process is told of the display's scale. */
export function workAreaOnWindows(): Bounds {
  const koffi = native();
  const user32 = koffi.load('user32.dll');
  const point = koffi.struct({ x: 'int32', y: 'int32' });
  const area = koffi.struct({ left: 'int32', top: 'int32', right: 'int32', bottom: 'int32' });
  const info = koffi.struct({ size: 'uint32', whole: area, work: area, flags: 'uint32' });
  const cursor = { x: 0, y: 0 };
  user32.func('__stdcall', 'GetCursorPos', 'bool', [koffi.out(koffi.pointer(point))])(cursor);
  const find = user32.func('__stdcall', 'MonitorFromPoint', 'void *', [point, 'uint32']);
  // A pointer in a gap between monitors still gets the closest one.
  const monitor = find(cursor, NEAREST);
  // The system reads the size to know which structure it is given, so it must be set before the
  // call.
  const said = { size: koffi.sizeof(info), work: { left: 0, top: 0, right: 0, bottom: 0 } };
  const ask = user32.func('__stdcall', 'GetMonitorInfoW', 'bool', [
    'void *',
    koffi.inout(koffi.pointer(info)),
  ]);
  ask(monitor, said);
  // Stays at 96, which changes nothing, if the call doesn't fill it in.
  const dpi = [USUAL_DPI];
  const measure = koffi
    .load('shcore.dll')
    .func(
      'int32 __stdcall GetDpiForMonitor(void *monitor, int kind, _Out_ uint *x, _Out_ uint *y)',
    );
  measure(monitor, 0, dpi, [0]);
  // At 144 DPI a width of 2880 becomes 2880 * 96 / 144 = 1920.
  const scaled = (value: number): number => Math.round((value * USUAL_DPI) / (dpi[0] || USUAL_DPI));
  const { left, top, right, bottom } = said.work;
  return {
    x: scaled(left),
    y: scaled(top),
    width: scaled(right - left),
    height: scaled(bottom - top),
  };
}
