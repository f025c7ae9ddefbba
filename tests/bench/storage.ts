/*
 * Measures the program's database as the page feels it: storing single messages, the wait of
 * another call during a flood of them, and the same while a large image is saved. The order of the
 * steps matters. The messages written in the first run make the image whose size the plain write
 * copies, and the second run, in the same home, has to open that very image.
 */
import { closeSync, fsyncSync, openSync, readFileSync, rmSync, writeSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import '#bridge/page-global.ts';
import { startProgram, type Program, type ProgramOptions } from '../window.ts';
import { median, type Figure } from './report.ts';

const MEGABYTES = 50;

/** The longest that a small call had to wait while something else went on, as the page sees it. */
const longestWait = (page: Page, rows: number, characters: number, seconds: number) =>
  page.evaluate(
    async ([count, size, stay]) => {
      const { db, getAppInfo } = globalThis.zideverBridge!;
      const text = '合'.repeat(size!);
      // The two calls in `storage` differ in their number of rows, which keeps their ids apart.
      const id = `bench-${count}`;
      await db.conversations.create({ id, solutionId: 'law-firm', title: id });
      let written = false;
      // Not awaited here: the measuring loop below has to run while the batches are being written.
      const writing = (async () => {
        for (let done = 0; done < count!; done += 100) {
          const some = Array.from({ length: Math.min(100, count! - done) }, (_, at) =>
            db.messages.add({
              id: `${id}-${done + at}`,
              conversationId: id,
              role: 'user',
              content: text,
            }),
          );
          await Promise.all(some);
        }
        written = true;
      })();
      let longest = 0;
      // Open until the writing is done. Then the loop goes on for `seconds`; with 0 it stops at
      // once.
      let end = Infinity;
      while (performance.now() < end) {
        const began = performance.now();
        await getAppInfo();
        longest = Math.max(longest, performance.now() - began);
        if (written && end === Infinity) {
          end = performance.now() + stay! * 1000;
          // What counts while an image is saved is the saving, not the writing before it.
          if (stay! > 0) longest = 0;
        }
      }
      await writing;
      return longest;
    },
    [rows, characters, seconds],
  );

const stored = (page: Page) =>
  page.evaluate(async () => {
    const { db } = globalThis.zideverBridge!;
    await db.conversations.create({ id: 'bench', solutionId: 'law-firm', title: 'bench' });
    const times: number[] = [];
    for (let at = 0; at < 500; at += 1) {
      const began = performance.now();
      await db.messages.add({
        id: `bench-${at}`,
        conversationId: 'bench',
        role: 'user',
        content: '客户被口头辞退，能要多少赔偿？',
      });
      times.push(performance.now() - began);
    }
    // The first hundred are a warm-up; 400 times are left for the median.
    return times.slice(100);
  });

/** A plain file of the same size, written and synced: what the disk itself takes. */
function plainWrite(file: string, size: number): number {
  const bytes = Buffer.alloc(size, 7);
  const began = performance.now();
  const handle = openSync(file, 'w');
  writeSync(handle, bytes);
  // Without the sync the clock would mostly show the copying into the system's cache, not the
  // disk.
  fsyncSync(handle);
  closeSync(handle);
  const took = performance.now() - began;
  rmSync(file);
  return took;
}

/** From the program's own log. */
function openingTime(output: string): number {
  // `text` becomes part of a pattern, hence the escaped brackets at the callers. The first line
  // that matches counts, and its first word is read as the time.
  const time = (text: string): number =>
    Date.parse(new RegExp(`^(\\S+) .*${text}`, 'gm').exec(output)?.[1] ?? '');
  return time('\\[Database\\] Initialized') - time('whenReady fired');
}

export async function storage(options: ProgramOptions): Promise<Figure[]> {
  const first: Program = await startProgram(options);
  const times = await stored(first.page);
  const many = await longestWait(first.page, 10_000, 20, 0);
  // Three bytes for each character.
  const saving = await longestWait(first.page, 1000, (MEGABYTES * 1_000_000) / 3000, 7);
  await first.quit();
  const image = join(first.home, 'Documents', 'Kiv Zidever', 'kiv-zidever.db');
  // The real length, with what the database adds to the text, sizes the plain file and names the
  // figures.
  const { length } = readFileSync(image);
  const plain = plainWrite(`${image}.bench`, length);
  // How much log there was before the second start. It is cut off below, since `openingTime` takes
  // the first match and could otherwise find the earlier start.
  const before = first.output().length;
  const second = await startProgram({ ...options, home: first.home });
  const opening = openingTime(second.output().slice(before));
  await second.quit();
  const size = `${Math.round(length / 1_000_000)} MB image`;
  return [
    { what: 'message stored, median', value: median(times), aim: 2 },
    { what: '10,000 messages in a row: longest wait of another call', value: many, aim: 100 },
    { what: `${size} saved: longest wait of another call`, value: saving, bare: plain, aim: 100 },
    { what: `${size} opened`, value: opening, aim: 500 },
  ];
}
