/*
 * Visits the panels of each work screen, and the separate screens, while lists in the service's
 * answers are stretched to a thousand rows, and measures the longest frame on opening and on
 * scrolling. A counter shared between the altered answers and `visit` tells whether a panel loaded
 * a list at all and when no more are coming. The stretching is switched on after a work screen has
 * been entered and off before the next.
 */
import type { RunningService } from '#local-service/server.ts';
import { isRecord } from '#main/support/values/checked.ts';
import { enterWorkScreen, signIn } from '../../steps.ts';
import { changed } from '../../walk/bad-answers.ts';
import { openTab, PANELS, ROUTES } from '../../walk/walker.ts';
import type { Program } from '../../window.ts';
import { longestFrame, scrollAbout } from '../frames.ts';
import { median, type Figure } from '../report.ts';

const ROWS = 1000;
const SETTLED_MS = 400;

/** A row like the one given, which nobody takes for the same. */
const another = (row: object, at: number): object =>
  Object.fromEntries(
    Object.entries(row).map(([key, value]: [string, unknown]) => {
      // Only fields that identify a row change, such as `id` or `brand_id`, but not `brandId`. In
      // row 3 the id 7 becomes 3007 and 'a' becomes 'a-3'.
      if (!/(^|_)(id|ticker|code)$/.test(key)) return [key, value];
      if (typeof value === 'number') return [key, value + at * ROWS];
      return [key, typeof value === 'string' ? `${value}-${at}` : value];
    }),
  );

/** The outermost lists of records in an answer, each made long. */
function lengthened(value: unknown, onList: () => void): unknown {
  if (isRecord(value)) {
    const fields = Object.entries(value).map(([key, part]) => [key, lengthened(part, onList)]);
    return Object.fromEntries(fields);
  }
  // Empty lists and lists of plain values stay as they are and don't count.
  if (!Array.isArray(value) || !isRecord(value[0])) return value;
  onList();
  const rows = value as object[];
  // With three rows given, rows 0 to 2 are the originals and row 3 is a variant of row 0. A list
  // longer than a thousand is cut.
  return Array.from({ length: ROWS }, (_, at) => rows[at] ?? another(rows[at % rows.length]!, at));
}

/** Every panel and screen that loads a list, while the service answers each with a thousand rows. */
export async function longLists({ page }: Program, service: RunningService): Promise<Figure[]> {
  const seen: { name: string; opening: number; scrolling: number }[] = [];
  let lists = 0;
  const long = changed((answer) => lengthened(answer, () => (lists += 1)));

  async function visit(name: string, go: () => Promise<unknown>): Promise<void> {
    lists = 0;
    const opening = await longestFrame(page, async () => {
      await go();
      // Goes on until a whole round has brought no new list, since one answer may lead to further
      // requests. If two lists come in the first round, a second round follows, and ends the loop
      // if the count is still two.
      for (let before = -1; before < lists;) {
        before = lists;
        await page.waitForTimeout(SETTLED_MS);
        await page.waitForFunction(() => !document.querySelector('[aria-label=加载中]'));
      }
    });
    // A panel that loaded no list says nothing about long ones and is left out.
    if (lists === 0) return;
    await page.mouse.move(900, 600);
    const scrolling = await longestFrame(page, () => scrollAbout(page, 600, 40));
    seen.push({ name, opening, scrolling });
  }

  await signIn(page, 'admin@kiv.example');
  for (const [solution, tabs] of Object.entries(PANELS)) {
    await enterWorkScreen(page, solution);
    // A request that its closed panel has cancelled can't be answered any more.
    await page.route(`${service.origin}/**`, (route) => long(route).catch(() => {}));
    for (const tab of tabs) await visit(`${tab} (${solution})`, () => openTab(page, tab));
    // These screens don't hang on the work screen, so one pass is enough.
    for (const route of solution === 'law-firm' ? ROUTES : []) {
      await visit(route, () => page.evaluate((to) => (location.hash = to), route));
    }
    await page.unrouteAll();
  }

  const longest = (frame: 'opening' | 'scrolling'): Figure => {
    // Sorts a copy, so `seen` keeps its order. At least one panel must have loaded a list, or
    // there is no slowest to name.
    const [slowest] = seen.toSorted((a, b) => b[frame] - a[frame]);
    return { what: `the same, while ${frame}: ${slowest!.name}`, value: slowest![frame] };
  };
  return [
    {
      what: `${seen.length} panels with 1,000 rows: longest frame, median`,
      value: median(seen.map(({ opening }) => opening)),
    },
    longest('opening'),
    { ...longest('scrolling'), aim: 50 },
  ];
}
