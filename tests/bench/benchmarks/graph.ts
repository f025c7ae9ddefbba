/*
 * Records when each frame comes while the mouse zooms into the graph and drags it, and reports the
 * gaps between frames. The recorder stays in the page and runs until it is told to stop.
 */
import { signIn } from '../../steps.ts';
import type { Program } from '../../window.ts';
import { median, share, type Figure } from '../report.ts';

/** The staff's force graph while it is zoomed in to show every label, and dragged about. */
export async function graph({ page }: Program): Promise<Figure[]> {
  await signIn(page, 'staff@kiv.example');
  await page.evaluate(() => (location.hash = '#/kb-graph'));
  await page.getByRole('img', { name: /关系图/ }).hover();
  const watch = await page.evaluateHandle(() => {
    const frames = {
      times: [] as number[],
      over: false,
      // Handed over as a bare function, it has no `this` and goes by `frames` instead.
      next(this: void, now: number) {
        frames.times.push(now);
        if (!frames.over) requestAnimationFrame(frames.next);
      },
    };
    requestAnimationFrame(frames.next);
    // The handle keeps this very object within reach, so that it can be stopped and read later.
    return frames;
  });
  for (let notch = 0; notch < 6; notch += 1) await page.mouse.wheel(0, -100);
  await page.mouse.down();
  for (const x of [400, 800, 600]) await page.mouse.move(x, 400, { steps: 60 });
  await page.mouse.up();
  const times = await watch.evaluate((frames) => {
    frames.over = true;
    return frames.times;
  });
  // Each time less the one before: 0, 16, 33 gives 16 and 17.
  const frames = times.slice(1).map((time, at) => time - times[at]!);
  return [
    { what: 'force graph zoomed and panned: usual frame', value: median(frames), aim: 17 },
    { what: 'the same: 19 frames of 20 within', value: share(frames, 0.95) },
  ];
}
