/*
 * Presses and reads the real window of the built program: first dragging nodes in the workflow
 * designer, then taking a workflow from template to exported files. Both tests share one screen,
 * service, program and home folder. The service runs in this process, so a test can change its
 * records directly.
 */
import { readdirSync } from 'node:fs';
import { extname, join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { advance, type Run } from '#local-service/routes/workflows/engine/run.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  program = await startProgram({ display: screen.display, service, home });
  await signIn(program.page);
  await enterWorkScreen(program.page, 'smb-operations');
  await openChat(program.page);
});
// The program ends first, while its service and screen still stand, and its folder goes last. The
// question marks cover a `beforeAll` that failed halfway.
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

const button = (name: string) => program.page.getByRole('button', { name, exact: true });

test('an answer leads to the designer, whose nodes stay under the pointer at any window size', async () => {
  const { page } = program;
  await page.getByRole('textbox', { name: '输入问题' }).fill('打开设计器');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: '打开工作流设计器' }).click();
  await page.getByRole('button', { name: /^合同审查/ }).click();

  const node = button('修订稿').locator('rect').first();
  for (const size of [
    { width: 1440, height: 900 },
    { width: 1024, height: 680 },
  ]) {
    await page.setViewportSize(size);
    await node.scrollIntoViewIfNeeded();
    const before = (await node.boundingBox())!;
    await page.mouse.move(before.x + 150, before.y + 20);
    await page.mouse.down();
    await page.mouse.move(before.x + 110, before.y + 80, { steps: 4 });
    await page.mouse.up();
    // With the button up the node must stay put: were it still held, it would end 100 px left and
    // 30 px down, not 40 left and 60 down.
    await page.mouse.move(before.x + 50, before.y + 50);
    // Steps of 4 forgive a pixel: -41 / 4 rounds to -10 and gives -40, while -43 gives -44.
    const moved = async () => {
      const { x, y } = (await node.boundingBox())!;
      // The outline of the selected node is a little wider.
      return [Math.round((x - before.x) / 4) * 4, Math.round((y - before.y) / 4) * 4];
    };
    await expect.poll(moved).toEqual([-40, 60]);
  }
});

test('a workflow from a template waits for its approval, ends, and is exported in all five formats', async () => {
  const { page } = program;
  await page.getByRole('navigation').getByRole('button', { name: '仪表盘' }).first().click();
  await page.getByRole('img', { name: '实时连接' }).waitFor();
  const runs = () => Object.values(service.store.of<Run>('runs'));
  const approval = page.getByRole('listitem').filter({ hasText: '步骤「律师复核」' });
  // Of the examples one waits for the same.
  await approval.getByText('批准执行').click();
  // `approval` is looked up afresh at each use, so the example's item must be gone before the new
  // run's is awaited, or the later click could hit the wrong one.
  await approval.waitFor({ state: 'detached' });
  await page.getByRole('article', { name: '劳动仲裁准备' }).getByText('一键启动').click();
  await page.getByRole('list', { name: '步骤进度' }).waitFor();

  // Time passes faster in the record than on the clock.
  for (const run of runs()) advance(run, Date.now() + 60_000);
  await approval.getByText('批准执行').click();

  for (const format of ['HTML', 'Excel', 'PDF', 'ZIP 全包', 'MD']) await button(format).click();
  const saved = () =>
    readdirSync(join(home, 'Downloads'))
      .map((name) => extname(name))
      .toSorted();
  // Polled, as a download may end well after its click. A missing or doubled file keeps the lists
  // unequal.
  await expect.poll(saved, { timeout: 20_000 }).toEqual(['.html', '.md', '.pdf', '.xlsx', '.zip']);
});
