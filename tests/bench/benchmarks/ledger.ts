import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { enterWorkScreen, signIn } from '../../steps.ts';
import type { Program } from '../../window.ts';
import { longestFrame, scrollAbout } from '../frames.ts';
import { median, type Figure } from '../report.ts';

const BRANDS = 1000;

const count = <Item>(length: number, make: (at: number) => Item) =>
  Array.from({ length }, (_, at) => make(at));

const state = {
  brands: count(BRANDS, (at) => ({ id: `b${at}`, name: `品牌${at}`, status: 'active' })),
  settlements: count(BRANDS * 3, (at) => ({
    id: `s${at}`,
    brandId: `b${at % BRANDS}`,
    month: `2024-0${(at % 3) + 1}`,
    gmv: 40_000,
    baseServiceFee: 1200,
    performanceCommission: 400,
    totalAmount: 1600,
    taxAmount: 96,
    status: 'draft',
  })),
};

const orderLine = (at: number) =>
  `D${at},品牌${at % BRANDS},天猫,2024/${(at % 3) + 1}/8,"¥1,${200 + (at % 700)}.50",48.02,0`;

/** By the page's clock: when the button could be pressed, and when the result was drawn. */
const pressAndWait = (page: Page, name: string, result: string) =>
  page.evaluate(
    async (step) => {
      let button: HTMLButtonElement | undefined;
      while (!button) {
        await new Promise(requestAnimationFrame);
        button = [...document.querySelectorAll('button')].find(
          (one) => one.textContent === step.name && !one.disabled,
        );
      }
      const start = performance.now();
      button.click();
      while (!document.body.textContent.includes(step.result))
        await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return { start, end: performance.now() };
    },
    { name, result },
  );

/** A large ledger, and a large order file from the moment it is picked until its results stand. */
export async function ledger({ page, home }: Program): Promise<Figure[]> {
  const press = (name: string) => page.getByRole('button', { name, exact: true }).first().click();
  await signIn(page);
  await page.evaluate(
    (text) => localStorage.setItem('kiv-brand-store', text),
    JSON.stringify({ version: 1, state }),
  );
  const listings: number[] = [];
  for (let round = 0; round < 5; round += 1) {
    await enterWorkScreen(page, 'ecommerce-brand-service');
    // Until the work screen has finished its own loading.
    await page.waitForTimeout(1500);
    // First in a page just loaded, so that the time includes reading the stored ledger.
    const { start, end } = await pressAndWait(page, '品牌台账', '应收账龄分析');
    listings.push(end - start);
  }
  await page.mouse.move(900, 600);
  const scrolling = await longestFrame(page, () => scrollAbout(page, 600));
  await press('ERP 同步');

  const file = join(home, 'orders.csv');
  writeFileSync(
    file,
    ['订单号,品牌,平台,日期,金额,佣金,退款', ...count(100_000, orderLine)].join('\n'),
  );
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press('导入 CSV')]);
  // The clock starts when the page has the file: the test's own way of handing it over takes seconds.
  await chooser
    .element()
    .evaluate((input) => input.addEventListener('input', () => performance.mark('picked')));
  await chooser.setFiles(file);
  const reconciled = await pressAndWait(page, '执行对账', 'GMV 差异');
  const picked = await page.evaluate(() => performance.getEntriesByName('picked')[0]!.startTime);
  return [
    {
      what: '100,000 order lines, imported and reconciled',
      value: reconciled.end - picked,
      aim: 1000,
    },
    {
      what: 'the ledger with 1,000 brands, first shown',
      value: median(listings),
      aim: 150,
    },
    { what: 'the same: longest frame while scrolling', value: scrolling, aim: 50 },
  ];
}
