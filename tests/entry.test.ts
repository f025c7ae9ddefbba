/*
 * Drives the started program through its page, from signing up to choosing a solution, against a
 * local service and on a screen of its own. All starts share one `home`, so what a user answered
 * in one run has to be found again in the next. The second test goes on with the program that the
 * first one left running, so the order of the tests matters.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

/**
 * Replaces the shared `program`, so teardown quits only the latest one. An earlier one has to be
 * quit by the test itself before it starts another on the same home.
 */
const start = async (): Promise<Program['page']> => {
  program = await startProgram({ display: screen.display, service, home });
  return program.page;
};

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
});
// The optional calls allow for a setup that failed halfway. The home goes last, when nothing is
// writing to it any more.
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

test('a new user says what they do, and from then on starts in the work screen', async () => {
  const page = await start();
  await page.getByRole('tab', { name: '注册' }).click();
  await page.getByLabel('邮箱').fill('siyuan@firm.example');
  await page.getByLabel('密码', { exact: true }).fill('secret12');
  await page.keyboard.press('Enter');
  await page.getByText('你好，siyuan').waitFor();
  await page.keyboard.press('Enter');

  // The box has the focus: the description can be typed at once.
  await page.getByText('告诉我们你的行业').waitFor();
  await page.keyboard.type('我是律师事务所');
  await page.keyboard.press('Enter');
  await page.getByText('为「我是律师事务所」推荐的方案').waitFor();
  await page.getByRole('button', { name: '律所智能运营方案' }).click();
  await page.getByText('快速设置').waitFor();
  await page.getByRole('button', { name: '5-20人' }).click();
  await page.getByRole('button', { name: '开始使用' }).click();
  await page.getByRole('main', { name: '律所智能运营方案' }).waitFor();
  // They were asked once, and what was answered stands among the facts about the user.
  expect(await page.getByRole('dialog').count()).toBe(0);
  // Goes to the settings by address, since the answer given during setup has to show up in the
  // list there.
  await page.evaluate(() => (location.hash = '#/settings'));
  await page.getByRole('list', { name: '记忆' }).getByText('5-20人').waitFor();
  await program.quit();

  const again = await start();
  await again.getByRole('main', { name: '律所智能运营方案' }).waitFor();
});

test('with a dead service the whole catalogue is there, and nothing typed is lost', async () => {
  const { page } = program;
  await page.evaluate(() => (location.hash = '#/pick'));
  // Only the matching request is refused, and nine times over, so that repeated attempts fail too.
  // The catalogue itself has to appear without it.
  service.faults.add({ match: '/api/v1/solutions/intake', do: 'refuse', times: 9 });
  await page.getByLabel('描述你的行业，AI 为你匹配方案').fill('我开工厂，做出口');
  await page.keyboard.press('Enter');
  await page.getByText('网络连接失败，请从下方浏览全部方案').waitFor();

  // Reading a solution's story and coming back changes nothing.
  await page.getByRole('article', { name: '税务代理方案' }).getByText('了解更多').click();
  await page.getByText('准备好了吗？').waitFor();
  await page.getByRole('button', { name: '← 返回' }).click();
  await page.getByText('网络连接失败，请从下方浏览全部方案').waitFor();
  expect(await page.getByLabel('描述你的行业，AI 为你匹配方案').inputValue()).toBe(
    '我开工厂，做出口',
  );
  // The focus may return a moment after the page does, so it is polled for and not read once.
  await until('focus', () =>
    page.evaluate(() => document.activeElement?.textContent === '了解更多'),
  );
});
