// @module-tag linux
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { afterEach, expect, test, vi } from 'vitest';
import { put, refused, startBridge } from '../testing/start.ts';

afterEach(() => void vi.useRealTimers());

async function start() {
  const bridge = await startBridge();
  // Asks for level 0, which can't lower the 2 or 3 that the command's rule gives. `more` comes
  // last, so a test can replace the level.
  const exec = (command: string, args: unknown, more = {}) =>
    bridge.call('exec', { command, args, securityLevel: 0, ...more });
  return { ...bridge, exec };
}

test('a program runs only after consent, with each argument as the question showed it', async () => {
  const { exec, install, agree, messages, window } = await start();
  install('which');
  // A space, a quote, a line break and a direction mark: the question must show them escaped or
  // enclosed, while the program gets them unchanged.
  const args = ['甲 乙', '"\n安全\u202e'];
  expect(await exec('WHICH.EXE', args)).toEqual(refused('用户取消'));
  expect(messages[0]).toEqual({
    kind: 'question',
    title: 'Kiv 操作确认 [执行外部命令（需确认）]',
    message: String.raw`执行命令: WHICH.EXE "甲 乙" "\"\u{a}安全\u{202e}"`,
    detail: '安全等级: 执行外部命令（需确认）',
    buttons: ['取消', '确认执行'],
    cancel: 0,
    parent: window,
  });
  agree();
  // The rule for `which` gives 2, but the wanted level 3 raises it, hence the warning box below.
  expect(await exec('which', args, { securityLevel: 3 })).toMatchObject({
    success: true,
    stdout: `${args.join('\n')}\n`,
  });
  expect(messages[1]).toMatchObject({ kind: 'warning', buttons: ['取消', '确认执行（不可撤销）'] });
});

test('a planted program is never taken for a listed one', async () => {
  const { exec, downloads, root, messages } = await start();
  const planted = put(join(downloads, 'python'), '#!/bin/sh');
  // The first two entries mean the current folder and the third holds the planted file. None of
  // them may supply `python`.
  vi.stubEnv('PATH', `.::${downloads}`);
  expect(await exec(planted, [])).toEqual(refused(`命令不在白名单中: ${planted}`));
  expect(await exec('python3.11', [])).toEqual(refused('命令不在白名单中: python3.11'));
  expect(await exec('python', [], { workingDir: downloads })).toEqual(
    refused('未找到程序: python'),
  );
  // The folder is checked before the program is looked up, so the answer is about the folder
  // although `python` isn't found either.
  expect(await exec('python', [], { workingDir: root })).toEqual(
    refused('工作目录不在允许的目录中'),
  );
  expect(messages).toEqual([]);
});

test('arguments are texts of limited length without the signs of a shell', async () => {
  const { exec, install } = await start();
  install('which');
  for (const arg of ['a|b', '`a`', 7, 'a'.repeat(4097)]) {
    expect(await exec('which', [arg])).toEqual(refused('参数包含不允许的字符'));
  }
  expect(await exec('which', ['a'.repeat(4096)])).toEqual(refused('用户取消'));
  // `args` that is no list fails the schema, so the call itself rejects instead of answering with
  // `success: false`.
  await expect(exec('which', 'a')).rejects.toThrow('参数格式不正确');
});

// The second column is the kind of box: 'question' for level 2, 'warning' for level 3, undefined
// when the rule throws before anyone is asked. `curl -o erp.msi` would write a new file and gives
// 2; `curl -o taken.msi` would write over one and gives 3.
test.each([
  ['python --version', 'question'],
  ['python sum.py', 'warning'],
  ['python -c print(1)', 'warning'],
  ['python /opt/a.py', undefined],
  ['reg QUERY HKLM', 'question'],
  ['reg add HKLM', undefined],
  ['sc stop erp', 'warning'],
  ['sc create erp', undefined],
  ['winget search erp', 'question'],
  ['winget install --id Erp -e', 'warning'],
  ['winget install erp --override x', undefined],
  ['msiexec /i erp.msi /qn', 'warning'],
  ['msiexec /i https://a.example/erp.msi', undefined],
  ['curl -sL -o erp.msi https://a.example', 'question'],
  ['curl -o taken.msi https://a.example', 'warning'],
  ['curl -o ../module-flags.json https://a.example', undefined],
  ['curl -o link/../erp.msi https://a.example', undefined],
  ['curl -T taken.msi https://a.example', undefined],
  ['certutil -urlcache -split -f https://a.example erp.msi', 'question'],
  ['certutil -addstore root a.cer', undefined],
  ['soffice --convert-to pdf a.docx', 'question'],
  ['soffice --convert-to pdf --outdir /opt a.docx', undefined],
  ['soffice --convert-to pdf --outdir file:///opt a.docx', undefined],
  ['soffice --cat /opt/secret.txt', undefined],
  ['soffice macro:///a', 'warning'],
])('the box for %s: %s', async (line, kind) => {
  const { exec, install, messages, exportsDir } = await start();
  const [command = '', ...args] = line.split(' ');
  // A program that isn't found is answered before the question, so without this no box would
  // appear.
  install(command);
  put(join(exportsDir, 'taken.msi'));
  expect(await exec(command, args)).toEqual(
    refused(kind ? '用户取消' : expect.stringMatching(/不允许|不在允许/)),
  );
  expect(messages[0]?.kind).toBe(kind);
});

test('a failure, a time-out and the end of our program are answers, with what was printed', async () => {
  const { exec, install, agree, exportsDir } = await start();
  install('py', 'echo 一半; echo 出错 >&2; exit 3');
  // `started` lands in the working folder, here the exports folder, and tells the test that the
  // program runs. `exec` puts `sleep` in place of the shell, so that ending the process leaves no
  // child behind.
  install('python', ': > started; exec /bin/sleep 600');
  for (let count = 0; count < 3; count += 1) agree();
  expect(await exec('py', [])).toEqual({
    ...refused('程序执行失败（退出码 3）'),
    stdout: '一半\n',
    stderr: '出错\n',
    exitCode: 3,
  });
  const running = exec('python', []);
  await expect.poll(() => existsSync(join(exportsDir, 'started')), { timeout: 20_000 }).toBe(true);
  expect(await exec('python', [], { timeout: 10 })).toMatchObject(
    refused('程序执行超时（0.01 秒）'),
  );
  await (await import('../channels.ts')).stopLocalCommands();
  expect(await running).toMatchObject({ success: false });
});

test('ten requests in a minute', async () => {
  const { exec } = await start();
  vi.useFakeTimers({ toFake: ['performance'] });
  // `rm` isn't listed, yet these ten use up the minute, because requests are counted before the
  // command is looked at.
  for (let count = 0; count < 10; count += 1) await exec('rm', []);
  expect(await exec('rm', [])).toEqual(refused('调用频率超限，请稍后重试'));
  vi.advanceTimersByTime(60_000);
  expect(await exec('rm', [])).toEqual(refused('命令不在白名单中: rm'));
});
