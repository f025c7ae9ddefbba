/*
 * Drives one program through three ways of ending: closed in the middle of an answer, closed at
 * rest, and killed. Screen, service and home folder last for all tests, while each `start` puts a
 * new instance into `program`. The tests build on one another in their order: the draft left
 * unsent by the first is what the second expects to find again, and the slow pace set by
 * `askSlowly` stays in the service.
 */
import { execFileSync } from 'node:child_process';
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

/**
 * Used for each restart as well. It does not end the instance before it, so a test first waits for
 * `ended` or calls `crash`. The listener is bound to one page and has to be added anew: without
 * one, Playwright dismisses dialogs itself.
 */
async function start(): Promise<void> {
  program = await startProgram({ display: screen.display, service, home });
  // Whoever only watches leaves the browser's own question to the program.
  program.page.on('dialog', () => {});
}
beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  await start();
  await signIn(program.page);
  await enterWorkScreen(program.page, 'law-firm');
  await openChat(program.page);
});
afterAll(async () => {
  // The optional calls let the cleanup go through when `beforeAll` failed before a variable was
  // set.
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

/**
 * Functions rather than stored locators, because `program.page` is another page after a restart.
 */
const composer = () => program.page.getByRole('textbox', { name: '输入问题' });
const question = () => program.page.getByRole('dialog', { name: '现在退出程序？' });
/**
 * The keys go to the test's own display and not through Playwright, so the close comes as a user's
 * would. Without DISPLAY they would go to whatever screen the test run itself has.
 */
const pressClose = () =>
  execFileSync('xdotool', ['key', 'alt+F4'], { env: { ...process.env, DISPLAY: screen.display } });
/**
 * `exitCode` is null while the process runs and stays null when a signal ended it, so only an exit
 * of its own counts here.
 */
const ended = () => until('the end', () => program.process.exitCode !== null);

async function askSlowly(): Promise<void> {
  // Five chunks a second leave time to act while the answer is still coming.
  service.pace.chunksPerSecond = 5;
  await composer().fill('工作三年半被口头辞退，月薪 9000，能赔多少？');
  await program.page.keyboard.press('Enter');
  await program.page.getByText('以下是一个固定的示例').last().waitFor();
}

test('in the middle of an answer, closing the window asks once and names it; closing it again quits', async () => {
  await askSlowly();
  await composer().fill('甲方的底线是 80 万');
  pressClose();
  await question().getByText('回答「工作三年半被口头辞退，月薪 9000，能赔多少？」').waitFor();
  await program.page.waitForTimeout(600);
  await question().getByRole('button', { name: '继续工作' }).click();
  await question().waitFor({ state: 'detached' });
  // A later part of the same answer: it arrives only if the declined close left the answer
  // running.
  await program.page.getByText('违法解除的赔偿金是').last().waitFor();

  pressClose();
  // The second press must meet an open question, since that is what makes it quit. Pressed before
  // the question shows, it would test something else.
  await question().waitFor();
  pressClose();
  await ended();

  await start();
  await openChat(program.page);
  // Polled, because the text box can be there before the kept draft has been put back.
  await until(
    'the text that was not sent',
    async () => (await composer().inputValue()) === '甲方的底线是 80 万',
  );
  await program.page.getByRole('button', { name: '对话记录' }).click();
  await program.page
    .getByRole('button', { name: /^工作三年半/ })
    .first()
    .click();
  await program.page.getByText('（回答未完成：程序中途关闭）').waitFor();
});

test('with nothing under way nothing is asked', async () => {
  await openChat(program.page);
  await composer().fill('谢谢');
  await program.page.keyboard.press('Enter');
  await program.page.getByRole('button', { name: 'send message' }).waitFor();
  // One press has to do: if a question came up, the process would go on and `ended` would give up.
  pressClose();
  await ended();
  await start();
  await openChat(program.page);
  await until(
    'what waited in a new conversation, without what was sent',
    async () => (await composer().inputValue()) === '甲方的底线是 80 万',
  );
});

/** As the system's dialog hands them over: with their places. */
async function chooseFiles(...files: string[]): Promise<void> {
  const devtools = await program.page.context().newCDPSession(program.page);
  await devtools.send('Page.enable');
  await devtools.send('Page.setInterceptFileChooserDialog', { enabled: true });
  // The listener stands before the click, or the event could pass unheard. With interception on,
  // no system dialog opens; the event names the input node, which then gets real paths.
  const opened = new Promise<{ backendNodeId?: number }>((resolve) => {
    devtools.once('Page.fileChooserOpened', resolve);
  });
  await program.page.getByRole('button', { name: '附件' }).click();
  const { backendNodeId = 0 } = await opened;
  await devtools.send('DOM.setFileInputFiles', { backendNodeId, files });
}

test('killed in the middle of an answer, the program has kept what had come, and the files of the next question', async () => {
  await askSlowly();
  const [same, changed] = ['合同.txt', '报价.txt'].map((name) => join(home, name)) as [
    string,
    string,
  ];
  for (const file of [same, changed]) writeFileSync(file, '甲方');
  await chooseFiles(same, changed);
  // At five chunks a second this is time for up to 40 chunks, and for the program to store them.
  // The crash that follows leaves no chance to save at the end.
  await program.page.waitForTimeout(8000);
  await program.crash();
  // Changed only once the program is gone, so the next start meets a file unlike the one attached:
  // four characters instead of two, 12 bytes instead of 6. The untouched file stays attached, this
  // one has to be added again.
  writeFileSync(changed, '乙方公司');
  await start();
  await openChat(program.page);
  await program.page.getByRole('button', { name: '移除 合同.txt' }).waitFor();
  await program.page.getByText('请重新添加：报价.txt').waitFor();
  await program.page.getByRole('button', { name: '对话记录' }).click();
  await program.page
    .getByRole('button', { name: /^工作三年半/ })
    .first()
    .click();
  await program.page.getByText('以下是一个固定的示例').waitFor();
  await program.page.getByText('（回答未完成：程序中途关闭）').waitFor();
});
