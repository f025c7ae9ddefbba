/*
 * Measures what storing messages costs: the time of one message, the wait of a small call during
 * 10,000 of them, and opening and saving a database image of about 50 MB. The first program fills
 * the image and quits. Each round then starts the program again on the same home, and afterwards
 * lets the library alone work on the same image, so the two can be set against each other. The
 * home must therefore stay until the last round is over.
 */
import { mkdtempSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import '#bridge/page-global.ts';
import { discard, freePort, startProgram, type ProgramOptions } from '../../window.ts';
import { browserAlone, stop } from '../browser-alone.ts';
import { libraryAlone } from '../library-alone.ts';
import { median, type Figure } from '../report.ts';

/**
 * Divided by 3000 this gives 16,666 whole characters for each of 1000 messages; at three bytes
 * each that is 49,998,000 bytes.
 */
const MEGABYTES = 50;
const ROUNDS = 5;

/** The longest that a small call had to wait while something else went on, as the page sees it. */
const longestWait = (page: Page, rows: number, characters: number, seconds: number) =>
  page.evaluate(
    async ([count, size, stay]) => {
      const { db, getAppInfo } = globalThis.zideverBridge!;
      const text = '合'.repeat(size!);
      // A fresh id for each call keeps its messages apart from those of earlier calls, which are
      // still in the same database.
      const id = crypto.randomUUID();
      await db.conversations.create({ id, solutionId: 'law-firm', title: id });
      let written = false;
      const writing = (async () => {
        // A hundred messages go out together, and the next hundred only when these are stored. A
        // count of 250 gives 100, 100 and 50.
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
      // The end is unknown until the writing is done, so the loop goes on asking until then.
      let end = Infinity;
      while (performance.now() < end) {
        const began = performance.now();
        // One small call at a time: its time is the wait that a user's next action would have met.
        await getAppInfo();
        longest = Math.max(longest, performance.now() - began);
        // Runs once, when the writing is done. With a stay of 0 the loop ends at once and keeps
        // the longest wait during the writing; with 3.5 it goes on for that many seconds and
        // counts from zero.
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
    // The first hundred are left out, so the median is taken over the later 400.
    return times.slice(100);
  });

/** From the program's own log. */
function openingTime(output: string): number {
  // The time stands at the start of a log line, up to the first space. The first line with the
  // text counts. The text becomes part of a pattern, hence the escaped brackets below.
  const time = (text: string): number =>
    Date.parse(new RegExp(`^(\\S+) .*${text}`, 'gm').exec(output)?.[1] ?? '');
  return time('\\[Database\\] Initialized') - time('whenReady fired');
}

export async function storage(options: ProgramOptions): Promise<Figure[]> {
  const first = await startProgram(options);
  const { home } = first;
  const times = await stored(first.page);
  const many = await longestWait(first.page, 10_000, 20, 0);
  // Three bytes for each character.
  await longestWait(first.page, 1000, (MEGABYTES * 1_000_000) / 3000, 0);
  await first.quit();
  // The size is taken after the program has quit, and names the figures of all rounds, though each
  // round adds a message.
  const image = join(home, 'Documents', 'Kiv Zidever', 'kiv-zidever.db');
  const size = `${Math.round(statSync(image).size / 1_000_000)} MB image`;

  const profile = mkdtempSync(join(tmpdir(), 'kiv-bare-'));
  const runs: Record<'ours' | 'bare', ReturnType<typeof libraryAlone>>[] = [];
  for (let round = 0; round < ROUNDS; round += 1) {
    // The log is cut at this length below, so that openingTime doesn't find the lines of an
    // earlier start.
    const before = first.output().length;
    const again = await startProgram({ ...options, home });
    await again.page.getByLabel('邮箱').waitFor();
    // One more message, and it is saved within the time.
    const saving = await longestWait(again.page, 1, 20, 3.5);
    const opening = openingTime(again.output().slice(before));
    await again.quit();
    // Our image is opened while the browser starts beside it, so the library's is, too.
    const browser = browserAlone(options.display, profile, await freePort());
    // This runs to its end before the next line, so the browser is there for the whole of it.
    const bare = libraryAlone(image);
    await stop(browser);
    runs.push({ ours: { opening, saving }, bare });
  }
  for (const folder of [home, profile]) discard(folder);
  // Takes the same step from both sides, so opening is compared with opening and saving with
  // saving.
  const againstLibrary = (what: string, step: 'opening' | 'saving'): Figure => ({
    what,
    value: median(runs.map(({ ours }) => ours[step])),
    bare: median(runs.map(({ bare }) => bare[step])),
    aim: 1.2,
    asRatio: true,
  });
  return [
    { what: 'message stored, median', value: median(times), aim: 2 },
    { what: '10,000 messages in a row: longest wait of another call', value: many, aim: 50 },
    againstLibrary(`${size} saved: longest wait of another call`, 'saving'),
    againstLibrary(`${size} opened`, 'opening'),
  ];
}
