/*
 * Drives one program against a local service through two accounts on the same page, and checks
 * that drafts, named facts and conversation lists stay with their owner. What the chat sends is
 * read from the websocket frames, which a listener gathers in `told`. The one test depends on its
 * order: the first user leaves a conversation and a draft, the second must meet neither, and the
 * first then finds the conversation again.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';
import { discard, startProgram, startScreen, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
/** What the experts were told since the last question. */
let told = '';

beforeAll(async () => {
  const pace = { chunksPerSecond: 2000 };
  [screen, service] = await Promise.all([startScreen(), startService({ pace })]);
  program = await startProgram({ display: screen.display, service });
  // Set before anyone signs in, so that each socket the page opens from here on is heard, also
  // those opened after the reload.
  program.page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => (told += String(payload))),
  );
});
// The optional calls let this run when the start failed halfway. The home goes last, once the
// program that uses it has quit.
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  if (program) discard(program.home);
});

const press = (name: string) => program.page.getByRole('button', { name }).first().click();
const composer = () => program.page.getByRole('textbox', { name: '输入问题' });

async function ask(question: string): Promise<string> {
  // Emptied before the question is sent, so that the frames of earlier questions don't count for
  // this one.
  told = '';
  await composer().fill(question);
  await program.page.keyboard.press('Enter');
  await program.page.getByRole('button', { name: 'send message' }).waitFor();
  return told;
}

/** The page is not loaded anew: what it still held of the last user would show. */
async function changeUser(email: string): Promise<void> {
  const { page } = program;
  await press('退出登录');
  await page.getByLabel('邮箱').fill(email);
  // Without `exact` the label would match by part, and a longer label that contains this word
  // would match too.
  await page.getByLabel('密码', { exact: true }).fill('secret12');
  await page.keyboard.press('Enter');
  for (const name of ['律所', '律所智能运营方案']) await press(name);
  await openChat(page);
}

async function conversations(): Promise<string[]> {
  await press('对话记录');
  const list = program.page.getByRole('complementary', { name: '对话记录' });
  await list.getByRole('listitem').first().waitFor();
  const titles = await list.getByRole('listitem').getByRole('button').allInnerTexts();
  // A button's text may run over several lines; the title is the first, so 'A\nB' gives 'A'.
  return titles.map((title) => title.split('\n')[0]!).filter(Boolean);
}

test('of two people on one machine each finds what is theirs, and nothing of the other', async () => {
  const { page } = program;
  const firm = '上海锦程律师事务所';
  await signIn(page);
  await page.evaluate(() => localStorage.setItem('kiv_onboarded_law-firm', '{}'));
  await enterWorkScreen(page, 'law-firm');
  await openChat(page);
  await ask(`我们是${firm}`);
  // This question doesn't name the firm, so its frames can hold the name only if the program sends
  // along what it kept from the one before.
  expect(await ask('工伤怎么认定？')).toContain(firm);
  await composer().fill('写了一半');
  await page.reload();
  await openChat(page);
  expect(await composer().inputValue()).toBe('写了一半');

  await changeUser('siyuan@firm.example');
  expect(await composer().inputValue()).toBe('');
  // The tab's session storage outlives a change of user, so an empty composer alone would not
  // prove that the draft is gone.
  expect(await page.evaluate(() => JSON.stringify(sessionStorage))).not.toContain('写了一半');
  expect(await ask('诉讼费怎么算？')).not.toContain(firm);
  expect(await conversations()).toEqual(['诉讼费怎么算？']);

  await changeUser('demo@kiv.example');
  // Two questions went into that conversation, yet it is one entry, titled with the first of them.
  // The list is read before the next question could add to it.
  expect(await conversations()).toEqual([`我们是${firm}`]);
  expect(await ask('加班费怎么算？')).toContain(firm);
});
