/*
 * Asks the system by script for the visible part of the screen under the pointer, or of the first
 * screen if none holds it. On a first screen 900 high, a visible part 805 high that starts 70
 * above the bottom gets y = 900 - 70 - 805 = 25.
 */
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Bounds } from '#main/platform/platform.ts';

/** The system counts from the bottom of the first display, windows are placed from its top. */
const script = `ObjC.import('AppKit');
const screens = $.NSScreen.screens.js;
const mouse = $.NSEvent.mouseLocation;
const holds = ({ origin, size }) =>
  mouse.x >= origin.x && mouse.x < origin.x + size.width && mouse.y >= origin.y && mouse.y < origin.y + size.height;
const { origin, size } = (screens.find((one) => holds(one.frame)) || screens[0]).visibleFrame;
JSON.stringify({
  x: origin.x,
  y: screens[0].frame.size.height - origin.y - size.height,
  width: size.width,
  height: size.height,
});`;

export async function workAreaOnMac(): Promise<Bounds> {
  const { text } = await runProgram('osascript', ['-l', 'JavaScript', '-e', script]);
  return JSON.parse(text) as Bounds;
}
