import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Page, Request } from 'playwright-core';
import '#bridge/page-global.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { WORKSPACE_TAB_IDS, type WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { sidebarTabs, workScreenTabs } from '#page/Workspace/frame/tabs/tab-lists.ts';
import { until } from '../window.ts';

export const ROUTES = [
  '/settings',
  '/migrate',
  '/data-source-setup',
  '/solution/law-firm',
  '/kb-graph',
  '/analytics/heatmaps',
  '/deepmind',
  '/schedules',
  '/dispatch',
  '/dispatch/dashboard',
  '/welcome',
  '/copilot',
  '/pick',
];

/** Together these show every panel: most are the same for all, the rest are one solution's own. */
export const PANELS: Record<string, readonly string[]> = {
  'ecommerce-brand-service': WORKSPACE_TAB_IDS,
  'law-firm': ['today', 'documents', 'cases'],
  'labor-dispatch': ['today', 'employees'],
  'hk-finance-tax': ['today'],
  'investment-research': ['today', 'research', 'portfolio'],
};

const definitions = join(import.meta.dirname, '../../page/solutions/definitions');

/** Every solution with the tabs of its header and its sidebar. */
export async function tabsOfSolutions(): Promise<[string, WorkspaceTabId[]][]> {
  const found: [string, WorkspaceTabId[]][] = [];
  for (const file of readdirSync(definitions).filter((name) => !name.includes('.test.'))) {
    const loaded = (await import(join(definitions, file))) as { default: SolutionDefinition };
    const solution = loaded.default;
    found.push([
      solution.id,
      [...new Set([...workScreenTabs(solution), ...sidebarTabs(solution, null)])],
    ]);
  }
  return found;
}

/** Some tabs are only reached by a link in an answer, so the page's own store is asked, wherever the build put it. */
export const openTab = (page: Page, tab: string): Promise<void> =>
  page.evaluate(`(async () => {
    for (const { name } of performance.getEntriesByType('resource')) {
      if (globalThis.navStore) break;
      if (!name.endsWith('.js')) continue;
      const offered = Object.values(await import(name));
      globalThis.navStore = offered.find((value) => value?.getState?.()?.setActiveTab);
    }
    performance.mark('opened');
    navStore.getState().setActiveTab('${tab}');
  })()`);

/** What a user would see to be wrong, whatever the screen is. */
const looksWrong = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const wrong: string[] = [];
    const typed = [...document.querySelectorAll<HTMLInputElement>('input, textarea')];
    const text = [document.body.innerText, ...typed.map(({ value }) => value)].join('\n');
    const raw =
      /.{0,30}(\bundefined\b|\bNaN|\bnull\b|\[object Object]|Invalid Date|Infinity).{0,20}/;
    const word = raw.exec(text);
    if (word) wrong.push(`shows "${word[0]}"`);
    const wide = [document.documentElement, ...document.querySelectorAll('.overflow-y-auto')].find(
      (box) => box.scrollWidth > box.clientWidth + 1,
    );
    if (wide) wrong.push(`is ${wide.scrollWidth - wide.clientWidth} px too wide`);
    return wrong;
  });

/** Watches the page; `look` waits until a screen has settled, and notes all that is wrong with it. */
export function walker(page: Page, origin: string) {
  const faults = new Set<string>();
  const open = new Set<Request>();
  let place = 'start';
  const note = (fault: string): void => void faults.add(`${place}: ${fault}`);

  page.on('pageerror', (error) => note(`throws ${error.message}`));
  page.on('console', (message) => {
    // The browser reports every refused request by itself.
    if (message.type() !== 'error' || message.text().startsWith('Failed to load resource')) return;
    note(`logs ${message.text().slice(0, 200)}`);
  });
  page.on('request', (request) => void open.add(request));
  page.on('requestfinished', (request) => void open.delete(request));
  page.on('requestfailed', (request) => void open.delete(request));
  page.on('load', () => open.clear());
  page.on('response', (response) => {
    if (response.headers()['content-type']?.includes('event-stream')) {
      open.delete(response.request());
    }
    if (response.status() !== 404 || !response.url().startsWith(origin)) return;
    void response.text().then(
      (text) => text.includes('接口不存在') && note(`asks for the unknown ${response.url()}`),
      () => undefined,
    );
  });

  const loading = (): Promise<boolean> =>
    page.evaluate(async () => {
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return document.querySelector('[aria-label="加载中"]') !== null;
    });
  const quiet = async (): Promise<boolean> => !(await loading()) && open.size === 0;

  async function look(name: string, go: () => Promise<unknown>): Promise<void> {
    place = name;
    await go();
    await until('settled', async () => (await quiet()) && quiet()).catch(() =>
      note(`keeps loading ${[...open].map((request) => request.url()).join(' ')}`),
    );
    for (const fault of await looksWrong(page)) note(fault);
  }

  /** The same for each of the screen's own tabs. */
  async function lookInside(name: string): Promise<void> {
    const inner = page.locator('[role=tablist]:not([aria-label=workbench-tabs]) [role=tab]');
    for (let index = 1; index < (await inner.count()); index += 1) {
      const tab = inner.nth(index);
      await look(`${name} › ${await tab.innerText()}`, () => tab.click());
    }
  }

  /** Answers what was noted since the last call. */
  function takeFaults(): string[] {
    const noted = [...faults];
    faults.clear();
    return noted;
  }

  return { look, lookInside, takeFaults };
}
