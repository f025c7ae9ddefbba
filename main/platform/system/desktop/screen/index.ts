/*
 * Takes a picture of the primary display and finds the area in which windows can be placed. A
 * picture that is too large goes through shrunkPng as raw pixels; the area comes from the running
 * system's own function.
 */
import type { Bounds, Screen } from '#main/platform/platform.ts';
import { displays } from './displays.ts';
import { workAreaOnLinux } from './linux.ts';
import { workAreaOnMac } from './mac.ts';
import { shrunkPng } from './shrink.ts';
import { workAreaOnWindows } from './windows.ts';

/** Enough to read every text; a picture of a large screen would weigh ten times as much. */
const WIDTH = 1920;
const HEIGHT = 1080;

const workAreas: Record<string, () => Bounds | Promise<Bounds>> = {
  win32: workAreaOnWindows,
  darwin: workAreaOnMac,
};

export const screen: Screen = {
  capture: async () => {
    const all = displays().all();
    const display = all.find((one) => one.isPrimary()) ?? all[0];
    if (!display) throw new Error('没有找到显示器');
    const image = await display.captureImage();
    const { width, height } = image;
    // Both sides must fit: 1920 by 1200 is shrunk too, to 1728 by 1080.
    return width <= WIDTH && height <= HEIGHT
      ? image.toPng()
      : shrunkPng({ width, height, pixels: await image.toRaw() }, WIDTH, HEIGHT);
  },
  // Any system not listed is asked through X11.
  workArea: async () => (workAreas[process.platform] ?? workAreaOnLinux)(),
};
