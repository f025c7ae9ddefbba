/*
 * Backs up the local data from the settings page, deletes a conversation and restores it with the
 * password that the page showed. The system's file dialog is replaced by a script that prints the
 * content of `picked.txt`, so `pick` has to be called before the press that opens the dialog.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, expect, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { standIn } from './stand-in.ts';
import { discard, newHome, startProgram, startScreen, type Program } from './window.ts';
import { signIn } from './steps.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();
/** The file that the user picks in the next dialog; none cancels it. */
const pick = (file: string): void => writeFileSync(join(home, 'picked.txt'), file);

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  // With an empty file the script's closing `[ -s … ]` fails, and that exit code stands for a
  // cancelled dialog. Written before the start, so that the file exists at the first press.
  pick('');
  program = await startProgram({
    display: screen.display,
    service,
    home,
    env: standIn(home, 'zenity', `cat "${home}/picked.txt"; [ -s "${home}/picked.txt" ]`),
  });
  const { page } = program;
  await signIn(page);
  await page.evaluate(async () => {
    const { conversations } = globalThis.zideverBridge!.db;
    await conversations.create({ id: 'c1', solutionId: 'law-firm', title: '工伤赔偿' });
    location.hash = '#/settings';
  });
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

test('what a backup held is back after a restore, with the password it gave', async () => {
  const { page } = program;
  const file = join(home, 'copy.kivbackup');
  // Asks the database through the bridge, so the result does not depend on what the settings page
  // displays.
  const titles = () =>
    page.evaluate(async () => {
      const rows = await globalThis.zideverBridge!.db.conversations.list('law-firm');
      return rows.map(({ title }) => title);
    });

  await page.getByRole('button', { name: '备份本地数据' }).click();
  await page.getByText('已取消').waitFor();
  // Sooner, the next press would be the second of a double click.
  await wait(500);
  // Stays in force to the end: the backup is written to this path and the restore reads from it.
  pick(file);
  await page.getByRole('button', { name: '备份本地数据' }).click();
  const told = await page.getByText('备份成功！').textContent();
  // The password is shown as 32 hexadecimal digits within a longer text. Without a match it is
  // empty, and the restore below cannot succeed.
  const [, password = ''] = /密码：([0-9a-f]{32})/.exec(told ?? '') ?? [];

  await page.evaluate(() => globalThis.zideverBridge!.db.conversations.delete('c1'));
  // Proves the conversation gone first; otherwise its presence after the restore would show
  // nothing.
  expect(await titles()).toEqual([]);

  await page.getByRole('button', { name: '恢复本地数据' }).click();
  // A wrong password of the right form comes first. It must be refused and leave the field open
  // for the right one.
  await page.getByLabel('备份密码').fill('0'.repeat(32));
  await page.keyboard.press('Enter');
  await page.getByText('密码错误或备份文件已损坏').waitFor();
  await page.getByLabel('备份密码').fill(password);
  await page.keyboard.press('Enter');
  await page.getByRole('dialog').getByText('备份（截至').waitFor();
  // A question takes no answer before it can have been read.
  await wait(1000);
  await page.getByRole('button', { name: '替换数据' }).click();
  await page.getByText('恢复成功！').waitFor();
  await page.getByText('对话: 1').waitFor();
  expect(await titles()).toEqual(['工伤赔偿']);
});
