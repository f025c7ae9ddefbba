/*
 * Signs users up and in through the form, through the system's browser and through links from
 * outside, and checks which links the program follows by itself and which wait for the user's
 * word. Screen and service last for all tests, but a test's program is ended by `afterEach`. The
 * home folder passes on to the next start unless `start` is told to begin fresh.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { standIn } from './stand-in.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
/**
 * A fresh start replaces the folder, which is why `asked` works its path out at each call.
 */
let home: string;

/** What the system's browser was asked to show. */
const asked = (): string => join(home, 'asked.txt');

const start = async (fresh = false, args: string[] = []): Promise<Program> => {
  // The program that used the old folder must have ended before it is discarded; `afterEach` sees
  // to that between tests. The service is not reset, so accounts outlive the folder.
  if (fresh) {
    discard(home);
    home = newHome();
  }
  // Kept in the shared variable so that `afterEach` ends the latest instance. The script
  // overwrites its file, so it holds only the last address asked for.
  program = await startProgram({
    display: screen.display,
    service,
    home,
    args,
    env: standIn(home, 'xdg-open', `printf %s "$1" > "${asked()}"`),
  });
  return program;
};
const route = (): string => new URL(program.page.url()).hash;
const arrive = (at: string) => until(at, () => route() === at);

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  home = newHome();
});
afterEach(() => program.quit());
afterAll(async () => {
  await service.close();
  screen.stop();
  discard(home);
});

test('a new user signs up, is introduced once, and is there at once after a restart', async () => {
  const { page } = await start();
  await page.getByRole('tab', { name: '注册' }).click();
  await page.getByLabel('用户名（可选）').fill('思远 陈');
  await page.getByLabel('邮箱').fill('siyuan@firm.example');
  await page.getByLabel('密码', { exact: true }).fill('secret12');
  await page.keyboard.press('Enter');
  // The greeting takes the part before the space in '思远 陈'.
  await page.getByText('你好，思远').waitFor();
  // The way on has the focus.
  await page.keyboard.press('Enter');
  await arrive('#/pick');
  await program.quit();

  // Same folder, no typing: reaching the route shows that both the sign-in and the finished
  // introduction were kept.
  await start();
  await arrive('#/pick');
});

/** With the token of one account and the address of another. */
async function link(holder: string, email = holder): Promise<string> {
  // Signs in at the service directly, past the program, to get a token that the service accepts.
  const answer = await fetch(`${service.origin}/api/v1/users/login`, {
    method: 'POST',
    body: JSON.stringify({ email: holder, password: 'secret12' }),
  });
  const { access_token } = (await answer.json()) as { access_token: string };
  return `kiv-desktop://auth?token=${access_token}&refresh_token=renewal-from-the-web&email=${email}`;
}

test('a sign-in in the browser leads back into the program', async () => {
  const { page, startAgain } = await start(true);
  await page.getByRole('button', { name: '使用 Google 账号登录' }).click();
  await page.getByText('等待 Google 授权...').waitFor();

  // What the system's browser is asked to show, and what its user does there.
  const address = await until(
    'address',
    () => existsSync(asked()) && readFileSync(asked(), 'utf8'),
  );
  // From here the test plays the browser and its user: it opens the address, then posts the
  // account together with the `state` from the form, which ties the answer to this request.
  const choice = await fetch(`${address}`);
  const choices = await choice.text();
  expect(choices).toContain('demo@kiv.example');
  const [, state = ''] = /name="state" value="([^"]+)"/.exec(choices)!;
  const answer = await fetch(`${service.origin}/user/login`, {
    method: 'POST',
    body: new URLSearchParams({ email: 'demo@kiv.example', password: 'demonstration', state }),
  });
  const [back] = /kiv-zidever:\/\/auth[^"]+/.exec(await answer.text())!;
  // Any other link needs the user's word, also while this one is awaited, and stands for whom its token names.
  await startAgain('kiv-desktop://auth?token=token-from-nowhere&email=demo@kiv.example');
  // The address in that link is a real account's, yet the unknown token decides.
  await page.getByText('登录链接无效或已过期').waitFor();
  await startAgain(await link('stranger@elsewhere.example', 'demo@kiv.example'));
  await page.getByText('账号：stranger@elsewhere.example').waitFor();
  await page.getByRole('button', { name: '忽略' }).click();
  // The link was cut out of HTML, where `&` is written `&amp;`. It still works after the two
  // foreign links, and signs in without a question.
  await startAgain(back.replaceAll('&amp;', '&'));
  await page.getByText('你好，陈思远').waitFor();
});

test('a sign-in that nobody here asked for needs the user, also when it started the program', async () => {
  const { page, startAgain } = await start(true);
  await page.getByLabel('邮箱').waitFor();
  await startAgain(await link('stranger@elsewhere.example'));
  await page.getByText('stranger@elsewhere.example').waitFor();
  // Whoever was typing must not agree by accident.
  await page.keyboard.press('Enter');
  // If Enter had agreed, the question would be gone and this button with it.
  await page.getByRole('button', { name: '忽略' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(route()).toBe('#/auth');
  await program.quit();

  const given = await link('siyuan@firm.example');
  // Not fresh, as nobody is signed in here. From now on `program.page` is needed; `page` belongs
  // to the instance that has quit.
  await start(false, [given]);
  await program.page.getByText('siyuan@firm.example').waitFor();
  // Whoever lists the running programs must not find the tokens.
  const { pid } = program.process;
  // On Linux this file shows the arguments of a process to others. The link was passed as one, so
  // its access token, the first `token=` in it, must no longer be found there.
  expect(readFileSync(`/proc/${pid}/cmdline`, 'utf8')).not.toContain(
    /token=([^&]+)/.exec(given)![1],
  );
  await program.page.getByRole('button', { name: '登录此账号' }).click();
  await program.page.getByText('你好，siyuan').waitFor();
});
