/*
 * Takes one brand through a month's settlement, from its rates and an imported order file to the
 * printed statement, and then checks that changes survive both quitting and a crash. Each start
 * uses the same `home`, and `openBrand` leads back to the record after it. The second test needs
 * the status that the first one saved just before quitting.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { standIn } from './stand-in.ts';
import { enterWorkScreen, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();
const statement = join(home, 'Documents', '结算单.pdf');

const start = async () => {
  // The save dialog is replaced by a script that prints the path of `statement`, so an export is
  // written there without anyone choosing a file.
  const env = standIn(home, 'zenity', `echo "${statement}"`);
  program = await startProgram({ display: screen.display, service, home, env });
};

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  mkdirSync(join(home, 'Documents'));
  await start();
  await signIn(program.page);
  await enterWorkScreen(program.page, 'ecommerce-brand-service');
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

const press = (name: string) =>
  program.page.getByRole('button', { name, exact: true }).first().click();
const fill = (label: string, text: string) => program.page.getByLabel(label).fill(text);
const openBrand = async () => {
  await press('品牌台账');
  await program.page.getByRole('button', { name: '青禾食品' }).click();
};
/**
 * A string is read as a path, while a buffer goes in through standard input. All white space is
 * removed, so two PDFs with different spacing can be compared as whole texts.
 */
const textOf = (pdf: Buffer | string) =>
  execFileSync('pdftotext', ['-layout', typeof pdf === 'string' ? pdf : '-', '-'], { input: pdf })
    .toString()
    .replaceAll(/\s+/g, '');

test('a month is settled, reconciled and printed, and the last change before quitting is kept', async () => {
  const { page } = program;
  await press('品牌台账');
  await press('添加品牌');
  await fill('品牌名称', '青禾食品');
  // Clears the field and leaves the focus in it, so the keys typed next land there.
  await fill('绩效佣金费率 (%)', '');
  // With the point of a Chinese keyboard
  await page.keyboard.type('0。5');
  // In place of the 0 that it shows
  await page.getByLabel('固定月费 (元)').click();
  await page.keyboard.type('5000');
  await page.keyboard.press('Enter');
  await openBrand();
  await press('新建结算');
  await fill('结算月份', '2024-03');
  await fill('月度 GMV（元）', '100033.5');
  await press('创建结算单（草稿）');

  await press('ERP 同步');
  const orders = join(home, '订单.csv');
  // The amount is quoted because of its comma. It also carries a currency sign, and the date has
  // no leading zeros, so the import has to cope with all three.
  writeFileSync(orders, '品牌,日期,金额,佣金,退款\n青禾食品,2024/3/8,"¥98,000.50",8300,120');
  // The wait for the file chooser has to begin before the click that opens it, or the event could
  // be missed.
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), press('导入 CSV')]);
  await chooser.setFiles(orders);
  await press('执行对账');
  await press('更新结算单');

  await openBrand();
  await press('结算单');
  await press('导出 PDF');
  await page.getByText('PDF 已保存').waitFor();
  // The total is rounded from the exact amounts: adding up the rounded lines would give 8,501.18,
  // not 8,501.17. The difference of -2,033 is the imported 98,000.50 less the 100,033.50 typed in.
  const saved = textOf(statement);
  // 3,001.005 + 500.1675 + 5,000 = 8,501.1725, and 510.07035 of tax
  for (const line of [
    '3%3,001.01',
    '0.5%500.17',
    '（税前）8,501.17',
    '价税合计9,011.24',
    '-2,033',
  ]) {
    expect(saved).toContain(line);
  }
  expect(textOf(await page.pdf()), 'printing shows nothing but the statement').toBe(saved);
  await press('关闭');

  // Nothing waits between this click and the quit, so quitting itself has to see that the change
  // is saved. The next test can only press 已开票 if it was.
  await press('→ 已确认');
  await program.quit();
  await start();
  await openBrand();
});

test('two seconds after a change it outlives the death of every process', async () => {
  await press('→ 已开票');
  await wait(2000);
  await program.crash();
  await start();
  await openBrand();
  // This button is the step after 已开票, so finding it shows that the status was on disk before the
  // crash.
  await program.page.getByRole('button', { name: '→ 已收款' }).waitFor();
});
