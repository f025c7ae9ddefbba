/*
 * Measures how long the page waits for the bridge, with many small calls and then with a large
 * file read and written. Each time is taken by the page's own clock, so the test's way to the page
 * isn't counted. The first hundred calls only warm up, and the file is made before the page asks
 * for it.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Program } from '../../window.ts';
import { median, share, type Figure } from '../report.ts';

/** Small calls and ten megabytes each way, seen from the page. */
export async function bridge({ page, home }: Program): Promise<Figure[]> {
  const calls = await page.evaluate(async () => {
    const times: number[] = [];
    for (let count = 0; count < 600; count += 1) {
      const began = performance.now();
      await globalThis.zideverBridge!.getAppInfo();
      times.push(performance.now() - began);
    }
    // Of 600 calls the last 500 count.
    return times.slice(100);
  });
  const file = join(home, 'Documents', 'ten-megabytes.kivdesktop');
  writeFileSync(file, Buffer.alloc(10_000_000, 7));
  const bytes = await page.evaluate(async (path) => {
    const read: number[] = [];
    const write: number[] = [];
    // Written to another folder, so each round reads the same untouched source.
    const target = path.replace('Documents', 'Downloads');
    for (let count = 0; count < 5; count += 1) {
      let began = performance.now();
      const answer = await globalThis.zideverBridge!.readFileBase64(path);
      read.push(performance.now() - began);
      // A refused call comes back quickly and would pass for a fast one, so it ends the
      // measurement.
      if (!answer.success) throw new Error(answer.error);
      began = performance.now();
      const done = await globalThis.zideverBridge!.writeFile(target, answer.data);
      if (!done.success) throw new Error(done.error);
      write.push(performance.now() - began);
    }
    return { read, write };
  }, file);
  return [
    { what: 'bridge call, median', value: median(calls) },
    { what: 'bridge call, 95 %', value: share(calls, 0.95) },
    { what: '10 MB file to the page', value: median(bytes.read) },
    { what: '10 MB from the page to a file', value: median(bytes.write) },
  ];
}
