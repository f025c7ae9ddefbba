/*
 * Opens the program's panels and routes one after another and expects the walker to have noted
 * nothing wrong. The first tests go through the tabs of each solution in a small window, the later
 * ones through the chosen panels and their inner tabs, first with the service's own answers and
 * then with each kind of bad answer. All share one page and one walker, and each ends by taking
 * the faults, so the next begins with none.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { WORKSPACE_TAB_IDS } from '#page/solutions/tab-ids.ts';
import { enterWorkScreen, signIn } from '../steps.ts';
import { discard, startProgram, startScreen, type Program } from '../window.ts';
import { BAD_ANSWERS } from './bad-answers.ts';
import { openTab, PANELS, ROUTES, tabsOfSolutions, walker } from './walker.ts';

/**
 * Loaded at the top level because `test.each` needs its table before `beforeAll` runs.
 */
const solutions = await tabsOfSolutions();
let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
let walk: ReturnType<typeof walker>;

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  program = await startProgram({ display: screen.display, service });
  await program.page.setViewportSize({ width: 1024, height: 680 });
  // Made before signing in, so faults on the way in are noted too and fail the first test.
  walk = walker(program.page, service.origin);
  await signIn(program.page, 'admin@kiv.example');
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  if (program) discard(program.home);
});

async function walkTabs(tabs: readonly string[], inside: boolean): Promise<void> {
  // One by one, as the walker files each fault under the one place it is at.
  for (const tab of tabs) {
    await walk.look(tab, () => openTab(program.page, tab));
    if (inside) await walk.lookInside(tab);
  }
}

async function walkRoutes(): Promise<void> {
  for (const route of ROUTES) {
    await walk.look(route, () => program.page.evaluate((to) => (location.hash = to), route));
    await walk.lookInside(route);
  }
}

const enter = (solution: string) =>
  walk.look(solution, () => enterWorkScreen(program.page, solution));

test.each(solutions)('every tab of %s is sound in the smallest window', async (solution, tabs) => {
  const { page } = program;
  await enter(solution);
  await walkTabs(tabs, false);
  // The workflows panel belongs to the screen outside, so its return below proves that the way
  // back worked.
  expect(await page.locator('[data-panel=workflows]').count()).toBe(0);
  await walk.look('the way back', () => page.getByRole('button', { name: /— 返回/ }).click());
  await page.locator('[data-panel=workflows]').waitFor();
  expect(walk.takeFaults()).toEqual([]);
});

async function walkAll(answer?: (typeof BAD_ANSWERS)[string]): Promise<string[]> {
  const { page } = program;
  for (const [solution, tabs] of Object.entries(PANELS)) {
    // The routes of the last round are gone by now, so the solution is entered with true answers
    // and only its panels get the bad ones.
    await enter(solution);
    // A request that its closed panel has cancelled can't be answered any more.
    if (answer) await page.route(`${service.origin}/**`, (route) => answer(route).catch(() => {}));
    await walkTabs(tabs, true);
    // Compares the list itself, not its contents: only the entry that holds this very array also
    // walks the routes, so they are walked once.
    if (tabs === WORKSPACE_TAB_IDS) await walkRoutes();
    await page.unrouteAll();
  }
  return walk.takeFaults();
}

test('every panel and route is sound, with the tabs inside it', { timeout: 180_000 }, async () => {
  expect(await walkAll()).toEqual([]);
});

test.each(Object.entries(BAD_ANSWERS))(
  'no panel or route breaks while the service %s',
  { timeout: 180_000 },
  async (_, answer) => {
    const faults = await walkAll(answer);
    // The picker logs a refusal on purpose.
    expect(faults.filter((fault) => !fault.includes('[SolutionRouter] non-ok'))).toEqual([]);
  },
);
