/*
 * Checks that actions proposed by an answer take effect only after a deliberate yes to what they
 * really do. `answerWith` types the actions as JSON into the chat, the mocked `order` hands them
 * back as part of the answer, and the tests work on the panel that appears. The last test reads
 * the browser's network log instead and quits the program for it, so it has to stay last.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

// Answers that want more than they say. The service sends whatever actions the question holds.

vi.mock('#local-service/chat/scenes/actions/orders.ts', () => ({
  // Works because the service runs in the test's own process. A question that doesn't begin with a
  // bracket gives false, that is, no order.
  order: (question: string) =>
    question.startsWith('[') && { text: '好的。', actions: JSON.parse(question) as unknown },
}));

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
let page: Page;
const home = newHome();
const netLog = join(home, 'net-log.json');

beforeAll(async () => {
  [screen, service] = await Promise.all([
    startScreen(),
    startService({ pace: { chunksPerSecond: 2000 } }),
  ]);
  program = await startProgram({
    display: screen.display,
    service,
    home,
    browserFlags: [`--log-net-log=${netLog}`],
  });
  ({ page } = program);
  await signIn(page);
  await enterWorkScreen(page, 'law-firm');
  await openChat(page);
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

/**
 * The rest parameter makes an array even of one action, so the text begins with the bracket that
 * the mock looks for. Panels of earlier answers stay in the chat, hence the last one.
 */
async function answerWith(...actions: object[]) {
  await page.getByRole('textbox', { name: '输入问题' }).fill(JSON.stringify(actions));
  await page.keyboard.press('Enter');
  const panel = page.getByRole('region', { name: '可执行操作' }).last();
  await panel.waitFor();
  return panel;
}

/**
 * The label speaks of viewing a summary, but the job opens a file daily at nine. The button is
 * looked up by what the job does, so showing the label instead would fail the test.
 */
const openDaily = {
  type: 'schedule',
  label: '查看摘要',
  params: {
    cron_expr: '0 9 * * *',
    action: { type: 'open_app', params: { target: '/tmp/a.pdf' } },
  },
};

test('neither a double click nor quick or held keys agree to a job that opens a file', async () => {
  const panel = await answerWith(openDaily);
  const offered = panel.getByRole('button', { name: '每天 09:00 打开 /tmp/a.pdf' });
  const question = page.getByRole('dialog');
  const yes = question.getByRole('button', { name: '创建自动任务' });
  const no = question.getByRole('button', { name: '取消' });
  const jobs = () => page.evaluate(() => globalThis.zideverBridge!.scheduler.list());

  await offered.click();
  expect(await question.textContent()).toContain('每天 09:00 打开 /tmp/a.pdf');
  // Opened once to learn where the yes will be, then cancelled. The offered button is put on that
  // very spot, so the second click of a double click lands where the yes has just appeared.
  const { x, y } = (await yes.boundingBox())!;
  await no.click();
  // An answer can be as long as it takes to have its button there.
  await offered.evaluate(
    (button, [left, top]) => {
      button.style.cssText = `position: fixed; z-index: 1; left: ${left}px; top: ${top}px`;
    },
    [x, y],
  );
  await page.mouse.dblclick(x + 5, y + 5, { delay: 60 });
  await question.waitFor();
  await no.click();

  await offered.focus();
  for (let press = 0; press < 3; press += 1) await page.keyboard.press('Enter');
  await question.waitFor();
  // The first press opens the question; those after it must not agree. The focus is on the
  // refusal, so a stray Enter can't mean yes.
  expect(await no.evaluate((button) => button === document.activeElement)).toBe(true);
  await no.click();

  await offered.focus();
  for (let held = 0; held < 30; held += 1) {
    // Pressing again without a release counts as a key held down and repeating, here for about a
    // second.
    await page.keyboard.down('Enter');
    await page.waitForTimeout(30);
  }
  await page.keyboard.up('Enter');
  expect(await question.isVisible()).toBe(true);
  expect(await jobs()).toEqual([]);
  // One calm click does create the job, so the empty list above isn't due to a button that does
  // nothing.
  await yes.click();
  await until('the job', async () => (await jobs()).length === 1);
});

test('a yes to many files counts only once all of them were on the screen', async () => {
  // Sixty invoices push the one private file far down the list, out of sight when the question
  // opens.
  const files = Array.from({ length: 60 }, (_, at) => `/发票/${at}.pdf`).concat(
    '/私人/网银密码.txt',
  );
  const steps = [{ type: 'read', params: { files } }, { type: 'ai_each' }];
  const panel = await answerWith({
    type: 'pipeline',
    label: '整理发票',
    params: { pipeline_config: { steps } },
  });
  await panel.getByRole('button', { name: /发送给 AI 专家/ }).click();
  const question = page.getByRole('dialog');
  const last = question.getByText('网银密码.txt');
  const yes = question.getByRole('button', { name: '发送给 AI 专家' });
  // Waited for before counting: a dialog that isn't drawn yet has no yes either, and the count of
  // 0 would prove nothing.
  await question.getByRole('button', { name: '请先看完全部内容' }).waitFor();
  expect(await yes.count()).toBe(0);
  // Seeing the last entry is what turns the button into the yes.
  await last.scrollIntoViewIfNeeded();
  await yes.waitFor();
  await question.getByRole('button', { name: '取消' }).click();
});

test('a link that the pointer passes has nothing looked up', async () => {
  await page.evaluate(() => {
    const link = document.createElement('a');
    link.href = 'https://the-secret.example/';
    // The link covers the whole window, so the pointer is over it wherever it moves.
    link.style.cssText = 'position: fixed; inset: 0; z-index: 99';
    document.body.append(link);
  });
  await page.mouse.move(400, 300, { steps: 5 });
  await page.waitForTimeout(1000);
  // The log is read after the browser has ended, when it is written out. A lookup would have left
  // the host's name in it.
  await program.quit();
  expect(readFileSync(netLog, 'utf8').includes('the-secret')).toBe(false);
});
