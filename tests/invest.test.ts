/*
 * Walks through the investment work screen in one go: a chat answer leads to the review, an
 * opportunity becomes a replayed paper order, and its report ends up as a PDF on disk. Each step
 * starts from the screen that the one before it left open, so none can be moved or run alone.
 */
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';
import { discard, startProgram, startScreen, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;

beforeAll(async () => {
  // A thousand chunks a second keep the streamed answer from slowing the test.
  const pace = { chunksPerSecond: 1000, chunkLength: 12 };
  [screen, service] = await Promise.all([startScreen(), startService({ pace })]);
  program = await startProgram({ display: screen.display, service });
  await signIn(program.page);
  await enterWorkScreen(program.page, 'investment-research');
});
// No home was passed in, so the program brings its own, which can be discarded only if the program
// was started at all.
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  if (program) discard(program.home);
});

/**
 * Waits until the button can be clicked, so a press also waits for the step before it. `first()`
 * is needed because Playwright refuses to click when a name matches several buttons.
 */
const press = (name: string) =>
  program.page.getByRole('button', { name, exact: true }).first().click();

test('an answer leads to the results, and an opportunity to a replayed order and its report', async () => {
  const { page, home } = program;
  await openChat(page);
  await page
    .getByRole('textbox', { name: '输入问题' })
    .fill('每股收益 2 元，同行的市盈率在 15 到 20 倍之间，怎么估值？');
  await page.keyboard.press('Enter');
  await press('打开效果复盘');
  await page.getByText('3 个已标记模拟单').waitFor();

  await press('机会池');
  await press('加入 Paper Loop');
  await page.getByText('暂无每日 Mark。').waitFor();
  await press('回放该标的');
  await page.getByLabel('609101 Paper Loop 收益曲线').waitFor();
  await page.getByText('3 个已标记模拟单').waitFor();

  await press('机会池');
  await press('进入选股流程');
  // The text is put in after the screen has changed, hence the polling. Hidden text areas are left
  // out so that the locator finds the one on show.
  await expect.poll(() => page.locator('textarea:visible').inputValue()).toContain('609101');
  await press('研报导出');
  await press('导出 PDF');
  await page.getByText('已下载').waitFor();
  expect(existsSync(join(home, 'Downloads', '609101_TORVA研报.pdf'))).toBe(true);
});
