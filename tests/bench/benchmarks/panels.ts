import type { Page } from 'playwright-core';
import { enterWorkScreen, signIn } from '../../steps.ts';
import { openTab, PANELS, ROUTES } from '../../walk/walker.ts';
import type { Program } from '../../window.ts';
import { median, type Figure } from '../report.ts';

const AIM = 150;
/** Nobody presses anything sooner after a screen has come. */
const REST_MS = 500;

interface Opening {
  name: string;
  /** Until the frame that shows it, perhaps with placeholders. */
  shown: number;
  /** Until its data and its charts are there too. */
  filled: number;
}

const LOADING = '[aria-label=加载中], figure > div:empty';
const OTHER_SCREEN = '#root:not(:has([data-panel], main[aria-busy]))';
const panel = (tab: string): string => `[data-panel="${tab}"] > *`;

/** From the mark "opened", which `go` sets, by the page's clock. */
async function open(page: Page, name: string, sign: string, go: () => Promise<unknown>) {
  await page.waitForTimeout(REST_MS);
  const watching = page.evaluate(
    async ([there, loading]) => {
      const drawn: number[] = [];
      for (const unwanted of [':not(*)', loading]) {
        const end = performance.now() + 10_000;
        while (!document.querySelector(there) || document.querySelector(unwanted)) {
          if (performance.now() > end) throw new Error(`${there} does not come`);
          await new Promise(requestAnimationFrame);
        }
        // What a frame's callback finds is drawn before the next task.
        await new Promise((next) => setTimeout(next));
        drawn.push(performance.now());
      }
      const { startTime } = performance.getEntriesByName('opened')[0]!;
      return { shown: drawn[0]! - startTime, filled: drawn[1]! - startTime };
    },
    [sign, LOADING] as const,
  );
  const [times] = await Promise.all([watching, go()]);
  return { name, ...times };
}

const goTo = (page: Page, route: string) =>
  page.evaluate((to) => {
    performance.mark('opened');
    location.hash = to;
  }, route);

function figures(what: string, openings: Opening[]): Figure[] {
  const slowest = (time: 'shown' | 'filled') => openings.toSorted((a, b) => b[time] - a[time]);
  const [first, ...others] = slowest('shown');
  const [last] = slowest('filled');
  return [
    {
      what: `${openings.length} ${what} first opened, median`,
      value: median(openings.map(({ shown }) => shown)),
    },
    ...[first!, ...others.filter(({ shown }) => shown > AIM)].map(({ name, shown }, place) => ({
      what: `the same, ${place === 0 ? 'slowest' : 'also slow'}: ${name}`,
      value: shown,
      aim: AIM,
    })),
    {
      what: 'the same with data and charts, median',
      value: median(openings.map(({ filled }) => filled)),
    },
    { what: `the same with data and charts, slowest: ${last!.name}`, value: last!.filled },
  ];
}

/** Each in a page just loaded, so that none profits from the code of another. */
export async function panels({ page }: Program): Promise<Figure[]> {
  await signIn(page, 'admin@kiv.example');
  const tabs: Opening[] = [];
  for (const [solution, ids] of Object.entries(PANELS)) {
    // The workflows come with the work screen, below.
    for (const tab of ids.filter((id) => id !== 'workflows')) {
      await enterWorkScreen(page, solution);
      tabs.push(await open(page, `${tab} (${solution})`, panel(tab), () => openTab(page, tab)));
    }
  }
  const screens: Opening[] = [];
  for (const route of ROUTES) {
    await enterWorkScreen(page, 'law-firm');
    screens.push(await open(page, route, OTHER_SCREEN, () => goTo(page, route)));
  }
  await goTo(page, '/pick');
  await page.reload();
  await page.getByRole('heading').first().waitFor();
  screens.push(await open(page, 'work screen', panel('workflows'), () => goTo(page, '/')));
  return [...figures('panels', tabs), ...figures('screens', screens)];
}
