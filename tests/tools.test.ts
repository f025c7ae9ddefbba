/*
 * Runs the calculators of a real program window against figures worked out by hand. The program,
 * service and screen are started once and shared, so the tests depend on their order: the first
 * makes the service refuse all requests and lifts that at its end, and the second needs the
 * service's answers. `openTools` brings the page to the tools tab of one solution, and `calculate`
 * then fills in a form there and returns its result as text to compare.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { discard, newHome, startProgram, startScreen, type Program } from './window.ts';
import { signIn } from './steps.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

beforeAll(async () => {
  // These two don't need each other, but the program needs both.
  [screen, service] = await Promise.all([startScreen(), startService()]);
  program = await startProgram({ display: screen.display, service, home });
  await signIn(program.page);
});
afterAll(async () => {
  // `beforeAll` may have failed halfway, which leaves some of these undefined.
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

/**
 * `first()` is needed where several buttons bear the name, since a click on more than one match
 * throws.
 */
const openTab = (name: string) =>
  program.page.getByRole('navigation').getByRole('button', { name, exact: true }).first().click();

async function openTools(solutionId: string): Promise<void> {
  // The solution is stored before the reload, so that the page finds it when it starts anew.
  await program.page.evaluate(async (id) => {
    localStorage.setItem(`kiv-onboarding-done-${id}`, '1');
    await globalThis.zideverBridge!.session.set('lastSolutionId', id);
    location.hash = '#/';
    location.reload();
  }, solutionId);
  await openTab('计算工具');
}

/** Fills in a form, ends with the Enter key and answers the result as one line. */
async function calculate(tool: string, entries: Record<string, string>): Promise<string> {
  const form = program.page.getByRole('form', { name: tool, exact: true });
  for (const [label, text] of Object.entries(entries)) {
    const control = form.getByLabel(label, { exact: true });
    // `fill` throws on a select element, and `selectOption` on an input, so the tag decides.
    const choice = await control.evaluate((element) => element.tagName === 'SELECT');
    await (choice ? control.selectOption(text) : control.fill(text));
  }
  await form.locator('input').first().press('Enter');
  const result = form.locator('[aria-live]');
  // The live region is awaited by its child, as the region alone doesn't show that there is a
  // result.
  await result.locator('> *').waitFor();
  // Label and figure stand on lines of their own: "补偿金额\n¥50,000.00" becomes "补偿金额 ¥50,000.00".
  return (await result.innerText()).replaceAll(/\s*\n\s*/g, ' ');
}

/** Worked out by hand, from the law or the published score. */
const FIGURES: Record<string, [tool: string, entries: Record<string, string>, figure: string][]> = {
  'finance-tax-service': [
    // 120,000 a year less 60,000 and 12,000: 48,000 × 10% − 2,520
    [
      '个税计算器',
      { '税前月薪（元）': '10000', '五险一金（元）': '1000' },
      '全年应纳税额 ¥2,280.00',
    ],
    // 113,000 ÷ 1.13 × 13%
    ['VAT 計算器', { '含税金额（元）': '113000' }, '应纳增值税 ¥13,000.00'],
  ],
  'law-firm': [
    // 3.5 years are 4 months' pay, and one more for notice
    [
      '赔偿计算器',
      { '月工资（元）': '10000', 工作年限: '3.5', 解除类型: 'N+1（未提前通知）' },
      '补偿金额 ¥50,000.00',
    ],
    // 50 + 90,000 × 2.5% + 50,000 × 2%
    ['诉讼费计算器', { '标的额（元）': '150000' }, '受理费 ¥3,300.00'],
    ['诉讼费计算器', { '标的额（元）': '0' }, '标的额必须大于 0'],
    // Three years from a leap day end with February.
    [
      '诉讼时效查询',
      { 案件类型: '人身损害（3年）', 起算日期: '2024-02-29' },
      '届满日期 2027-02-28',
    ],
  ],
  'construction-cost': [
    // 1,000,000 and 23.7% of fees, then 9%
    ['取费计算器', { '直接费（元）': '1000000' }, '总造价 ¥1,348,330.00'],
    // 30,000, and 12% of it as surcharges
    ['工程税金计算', { '税前造价（元）': '1000000', 税率: '3%（简易）' }, '税金合计 ¥33,600.00'],
    ['造价估算', { '建筑面积（㎡）': '100' }, '离线时按建筑工程的参考单价估算，不分结构形式'],
  ],
};

test('without the service the calculators’ forms give the right figure', async () => {
  // `Infinity` keeps the refusal in force for however many requests the loop causes, until
  // `clear`.
  service.faults.add({ match: '*', do: 'refuse', times: Infinity });
  for (const [solutionId, cases] of Object.entries(FIGURES)) {
    await openTools(solutionId);
    for (const [tool, entries, figure] of cases) {
      expect(await calculate(tool, entries)).toContain(figure);
    }
  }
  service.faults.clear();

  const rows = await program.page.evaluate(() =>
    globalThis.zideverBridge!.db.calc.list('construction-cost'),
  );
  // The newest comes first: the cases ran as fee, tax and estimate. Each was kept although the
  // service refused, and is marked as worked out here.
  expect(rows.map((row) => [row.tool_id, row.source])).toEqual([
    ['cost-estimate', 'local'],
    ['cost-tax', 'local'],
    ['cost-fee', 'local'],
  ]);
});

test('the service answers what this machine cannot, and the form is as it was after another tab or solution', async () => {
  await openTools('labor-dispatch');
  const entries = { '月工资（元）': '8700', 加班小时数: '8', 加班类型: '休息日（2倍）' };
  // 8,700 ÷ 21.75 ÷ 8 × 2 × 8
  expect(await calculate('加班费计算器', entries)).toContain('加班费 ¥800.00');

  await openTab('AI 对话');
  await openTab('计算工具');
  // Locators are looked up anew at each use, so `form` and `hours` still work after the reloads
  // below.
  const form = program.page.getByRole('form', { name: '加班费计算器' });
  const hours = form.getByLabel('加班小时数');
  expect(await hours.inputValue()).toBe('8');
  expect(await form.innerText()).toContain('¥800.00');

  // The page is loaded anew: what one solution's tool holds is not for another's.
  await openTools('oem-manufacturing');
  // This solution has a form of the same name, which must start empty.
  expect(await hours.inputValue()).toBe('');
  await openTools('labor-dispatch');
  expect(await hours.inputValue()).toBe('8');
});
