import type { Page } from 'playwright-core';

/** The longest time between two frames while something goes on. Nothing else is asked of the page meanwhile. */
export async function longestFrame(page: Page, work: () => Promise<void>): Promise<number> {
  const watch = await page.evaluateHandle(() => {
    const frames = {
      longest: 0,
      last: performance.now(),
      over: false,
      next(this: void, now: number) {
        frames.longest = Math.max(frames.longest, now - frames.last);
        frames.last = now;
        if (!frames.over) requestAnimationFrame(frames.next);
      },
    };
    requestAnimationFrame(frames.next);
    return frames;
  });
  await work();
  return watch.evaluate((frames) => {
    frames.over = true;
    return Math.floor(frames.longest);
  });
}

/** A long way with the wheel, so many pixels a notch, and some of it back. */
export async function scrollAbout(page: Page, notch: number, turns = 100): Promise<void> {
  for (let turn = 0; turn < turns; turn += 1) {
    await page.mouse.wheel(0, turn < turns * 0.7 ? notch : -notch);
    await page.waitForTimeout(25);
  }
}
