/*
 * Takes one program from a refused sign-in through a conversation, a workflow start and an
 * approval to a change of user. The tests depend on their order: the first ends signed in on the
 * work screen where the next two go on, and the client named in the second is the one that the
 * last must not find.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { Run } from '#local-service/routes/workflows/engine/run.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, type Program } from './window.ts';

// Against a service that says no more than it must: changes are made at once, and answered late with a mere "ok".

/** In seconds: so long that an impatient program gives the change up, and its user makes it twice. */
const LATE = 16;

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService({ strict: LATE })]);
  program = await startProgram({ display: screen.display, service, home });
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

const button = (name: string) => program.page.getByRole('button', { name, exact: true });
const openClients = async () => {
  await button('more-tabs').click();
  await program.page.getByRole('option', { name: '客户沟通' }).click();
};
/**
 * Unlike `signIn` it does not wait for a greeting, so it also serves a refused sign-in and a user
 * who goes straight to `#/pick`.
 */
const typeSignIn = async (email: string) => {
  const { page } = program;
  await page.getByLabel('邮箱').fill(email);
  await page.getByLabel('密码', { exact: true }).fill('secret12');
  await page.keyboard.press('Enter');
};

test('a refused sign-in tells the reason and nothing else', async () => {
  const { page } = program;
  await typeSignIn('wrong@kiv.example');
  // The whole list is compared, so a second alert would fail as much as a wrong text.
  await expect
    .poll(() => page.getByRole('alert').allInnerTexts())
    .toEqual(['Incorrect email or password']);
  await signIn(page);
  await enterWorkScreen(page, 'smb-operations');
});

test('a conversation, a message and a file arrive once each', async () => {
  const { page } = program;
  await openClients();
  await button('创建新对话').click();
  await page.getByLabel('客户名称').fill('远山物流');
  await button('创建邀请链接').click();
  await page.getByRole('listitem').getByText('远山物流').click();

  await page.getByLabel('消息', { exact: true }).fill('请于月底前付款');
  await button('发送').click();
  // Playwright refuses a locator with several matches here, so a message shown twice would fail
  // this wait as well.
  await page.getByRole('log').getByText('请于月底前付款').waitFor();
  // Not awaited yet: the chooser opens only with the click below, and listening after it could
  // miss the event.
  const choosing = page.waitForEvent('filechooser');
  await button('上传文件').click();
  const file = { name: '合同.txt', mimeType: 'text/plain', buffer: Buffer.from('甲方') };
  await (await choosing).setFiles(file);
  await page.getByRole('log').getByText('合同.txt').waitFor();
  expect(await page.getByText(/未发出|待核对/).count()).toBe(0);
});

test('a start and an approval that take their time are made once, wherever the user is', async () => {
  const { page } = program;
  const openTab = (name: string) =>
    page.getByRole('navigation').getByRole('button', { name }).first().click();
  await openTab('仪表盘');
  await page.getByRole('listitem').filter({ hasText: '步骤「律师复核」' }).waitFor();
  // Counted in the service's own store, where a run started twice shows even if the page lists it
  // once.
  const countRuns = () => Object.values(service.store.of<Run>('runs')).length;
  const before = countRuns();
  // Both waits are set up before the clicks that cause the requests, and collected only after the
  // approval. The limit of 40 seconds leaves room for answers that take 16.
  const answers = ['/start', '/decide'].map((end) =>
    page.waitForResponse((answer) => answer.url().endsWith(end), { timeout: 40_000 }),
  );
  await page.getByRole('article', { name: '劳动仲裁准备' }).getByText('一键启动').click();

  // Leaves the dashboard while the start is still unanswered; that must neither drop it nor repeat
  // it.
  await openTab('审批');
  const waiting = page.getByRole('button', { name: '待审批' });
  await waiting.first().click();
  const count = await waiting.count();
  await button('通过').click();
  for (const answer of await Promise.all(answers)) expect(await answer.text()).toBe('ok');
  await expect.poll(() => waiting.count()).toBe(count - 1);
  // A start sent again after an impatient wait would make this `before + 2`.
  expect(countRuns()).toBe(before + 1);
  expect(await page.getByRole('alert').allInnerTexts()).toEqual([]);
});

test('the next user gets nothing that the browser kept of the last', async () => {
  const { page } = program;
  await button('退出登录').click();
  await typeSignIn('li@firm.example');
  await page.waitForURL(/#\/pick/);
  await enterWorkScreen(page, 'smb-operations');
  await openClients();
  await button('创建新对话').waitFor();
  // Waits for entries of the new user first: on a list still loading, the count of zero below
  // would prove nothing.
  await expect.poll(() => page.getByText('（演示）').count()).toBeGreaterThan(0);
  expect(await page.getByText('远山物流').count()).toBe(0);
});
