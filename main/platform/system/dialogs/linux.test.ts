/*
 * Runs the dialogs against real programs on a desktop of its own, with keys pressed by xdotool.
 * The suite is skipped where one of the needed programs is absent; only the test of zenity's path
 * splitting runs everywhere. The tests share one session and one abort signal, so their order
 * matters: the signal is aborted near the end and stays so.
 */
import { mkdirSync, mkdtempSync, readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, describe, expect, test, vi } from 'vitest';
import { runProgram } from '#main/support/programs/run-program.ts';
import type { Dialogs, Folders } from '../../platform.ts';
import { missing, startSession } from '../testing/session.ts';
import { dialogs } from './index.ts';
import { zenity } from './zenity.ts';

// Real programs take their time on a busy machine.
vi.setConfig({ testTimeout: 60_000, hookTimeout: 60_000 });

/** Answers a dialog with a key, pressed again until it is ready to take it. */
async function pressing<Answer>(key: string, answer: Promise<Answer>): Promise<Answer> {
  // An object, because the callback below changes it while the loop is waiting.
  const state = { open: true };
  // A failed answer ends the loop as well; the caller still gets the failure from `answer` itself.
  void answer.catch(() => {}).then(() => (state.open = false));
  while (state.open) {
    await runProgram('xdotool', ['key', ...key.split(' ')]);
    // Goes on as soon as the answer is there, or presses again after 300 ms.
    await Promise.race([answer, wait(300)]);
  }
  return answer;
}

test('names with any sign in them are told apart', () => {
  // Paths are joined with "/", so two slashes in a row mark the border, while "|" and a line break
  // stay part of the name.
  expect(zenity.paths('/a/b|c\n.pdf//a/合同 1.PDF')).toEqual(['/a/b|c\n.pdf', '/a/合同 1.PDF']);
});

const absent = missing('Xvfb', 'openbox', 'dbus-daemon', 'xdotool', 'zenity');
describe.skipIf(absent)(`dialogs on a desktop ${absent ? `(no ${absent})` : ''}`, () => {
  let session: Awaited<ReturnType<typeof startSession>>;
  let documents: string;
  let desk: Dialogs;
  const quit = new AbortController();

  beforeAll(async () => {
    session = await startSession();
    documents = join(session.home, '文档');
    mkdirSync(join(documents, '案卷'), { recursive: true });
    for (const name of ['合同 1.PDF', '另一份.txt']) writeFileSync(join(documents, name), '');
    desk = dialogs({
      folders: { documents } as Folders,
      markOf: () => undefined,
      signal: quit.signal,
    });
  });
  afterAll(() => session.stop());

  test('files, a place to save and a folder', async () => {
    const filters = [{ name: '文档', extensions: ['pdf'] }];
    const contract = join(documents, '合同 1.PDF');
    // The filter says "pdf" and the file ends in "PDF", so this also covers patterns that ignore
    // case.
    expect(await pressing('Return', desk.openFiles({ several: true, filters }))).toEqual([
      contract,
    ]);
    // Without filters no ending is added or changed.
    expect(await pressing('Return', desk.saveFile({ defaultPath: '报告.docx' }))).toBe(
      join(documents, '报告.docx'),
    );
    const defaultPath = join(documents, '案卷');
    expect(await pressing('Return', desk.chooseFolder({ defaultPath }))).toBe(defaultPath);
  });

  test('cancelled', async () => {
    expect(await pressing('Escape', desk.openFiles({}))).toEqual([]);
    expect(await pressing('Escape', desk.saveFile({}))).toBeUndefined();
  });

  test('messages: the usual button, another one, and none', async () => {
    // No `cancel` is given, so the last button stands for it and quick presses count.
    const ask = (kind: 'question' | 'warning') =>
      desk.message({
        kind,
        title: '保存',
        message: '保存更改吗？',
        buttons: ['保存', '不保存', '取消'],
      });
    expect(await pressing('Return', ask('question'))).toBe(0);
    // Escape yields no button, which `dialogs` turns into the cancelling one, index 2.
    expect(await pressing('Escape', ask('question'))).toBe(2);
    expect(await pressing('Escape', ask('warning'))).toBe(2);
    expect(await pressing('Return', desk.message({ title: '完成', message: '已导出' }))).toBe(0);
  });

  test('a press that comes before anybody can have read the box counts only as a no', async () => {
    const home = mkdtempSync(join(tmpdir(), 'kiv-early-'));
    writeFileSync(
      join(home, 'zenity'),
      `#!/bin/sh\necho $(echo "$@") >> ${home}/asked\nexit $ANSWER`,
      { mode: 0o755 },
    );
    // First in PATH, so it is found before the real program.
    vi.stubEnv('PATH', `${home}:${process.env['PATH']}`);
    const ask = () =>
      desk.message({ title: '启动', message: '启动？', buttons: ['启动', '取消'], cancel: 1 });
    const asked = () => readFileSync(join(home, 'asked'), 'utf8').trim().split('\n');
    // The first two are answered at once, however busy the machine; the third one has been read.
    const clock = vi.spyOn(performance, 'now').mockReturnValue(1100);
    // Each box reads the clock twice. Five zeros cover the first two boxes and the start of the
    // third, which then ends at 1100 and so lasts longer than the limit of 1000.
    for (let look = 0; look < 5; look += 1) clock.mockReturnValueOnce(0);
    vi.stubEnv('ANSWER', '1');
    // Exit code 1 without a label is a no, accepted at once however early it comes.
    expect([await ask(), asked().length]).toEqual([1, 1]);
    vi.stubEnv('ANSWER', '0');
    // The early yes is refused and asked again: one box from before and two from here make three.
    expect([await ask(), asked().length]).toEqual([0, 3]);
    expect(asked()[2]).toContain('刚才按得太快');
    clock.mockRestore();
    vi.unstubAllEnvs();
  });

  test('an open dialog closes when the program quits', async () => {
    const open = desk.openFiles({});
    // Later tests get this aborted signal too; the next one fails before it would start a program.
    quit.abort();
    await expect(open).rejects.toThrow('abort');
  });

  test('without a program for dialogs it says what to install', async () => {
    vi.stubEnv('PATH', '/nowhere');
    await expect(desk.openFiles({})).rejects.toThrow('请安装 zenity');
    vi.unstubAllEnvs();
  });
});
