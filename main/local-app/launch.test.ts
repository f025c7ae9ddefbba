// @module-tag linux
import { symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { put, refused, startBridge } from './testing/start.ts';

const DONE = { success: true };

test('a document opens after a notice, also without a window; an unlisted program is ignored', async () => {
  const { call, documents, window, opened, messages } = await startBridge();
  const target = put(join(documents, '合同.docx'));
  // bash is no known viewer, so the request falls through to the system's own program instead of
  // failing.
  expect(await call('open', { action: 'open_file', target, withApp: 'bash' })).toEqual(DONE);
  window.close();
  expect(await call('open', { action: 'open_file', target })).toEqual(DONE);
  // Two files were opened but one notice was sent: the second call came after the window had
  // closed.
  expect(window.sent('localApp:notify')).toEqual([
    { level: 1, message: '打开文件: 合同.docx', detail: target },
  ]);
  expect([opened, messages]).toEqual([[target, target], []]);
});

test('what lies outside, in the data folder or nowhere is not opened', async () => {
  const { call, root, data, temp, opened } = await startBridge();
  const open = (target: unknown) => call('open', { action: 'open_file', target });
  // The link lies in an allowed folder and its target does not, so this path passes only if links
  // are not followed.
  symlinkSync(put(join(root, 'a.pdf')), join(temp, 'link.pdf'));
  for (const path of [
    join(root, 'a.pdf'),
    join(temp, 'link.pdf'),
    put(join(data, 'logs', 'a.log')),
  ]) {
    expect(await open(path)).toEqual(refused('文件路径不在允许的目录中'));
  }
  // The answer names the file without its folder.
  expect(await open(join(temp, 'b.pdf'))).toEqual(refused('文件不存在: b.pdf'));
  // A target of the wrong type rejects the call itself, unlike the refusals above, which come back
  // as results.
  await expect(open(7)).rejects.toThrow('参数格式不正确');
  expect(opened).toEqual([]);
});

test('a file that may be a program opens only after the warning, whatever its link is called', async () => {
  const { call, downloads, opened, messages, agree } = await startBridge();
  const program = put(join(downloads, 'run.bat'));
  const target = join(downloads, '发票.pdf');
  symlinkSync(program, target);
  expect(await call('open', { action: 'open_file', target })).toEqual(refused('用户取消'));
  // The warning must name the program behind the link, since "发票.pdf" alone would mislead the
  // user.
  expect(messages).toMatchObject([{ kind: 'warning', detail: expect.stringContaining(program) }]);
  expect(opened).toEqual([]);
  agree();
  await call('open', { action: 'open_file', target });
  // What opens is the resolved path that the warning showed, not the link.
  expect(opened).toEqual([program]);
});

test('a named program is asked for, and its arguments are checked', async () => {
  const { call, temp, install, agree } = await startBridge();
  install('soffice');
  // The space in the name shows that the path reaches the program as one argument.
  const request = { action: 'open_file', target: put(join(temp, 'a b.docx')), withApp: 'soffice' };
  expect(await call('open', request)).toEqual(refused('用户取消'));
  // The user has not agreed yet, and still the answer is about the argument: it is checked before
  // the question is asked.
  expect(await call('open', { ...request, args: ['$(x)'] })).toEqual(
    refused('参数包含不允许的字符'),
  );
  agree();
  // The installed program prints each argument on a line of its own, so this proves the order: the
  // file first, then the given arguments.
  expect(await call('open', { ...request, args: ['--view'] })).toMatchObject({
    stdout: `${request.target}\n--view\n`,
  });
});

test('no program that runs its argument opens a file, under whatever name it is installed', async () => {
  const { call, temp, bin, install, opened, messages, agree } = await startBridge();
  const target = put(join(temp, '图表.svg'), 'print(1)');
  const python = install('python3');
  const open = (more: object) => call('open', { action: 'open_file', target, ...more });
  // Agreement holds for the rest of the test, so the refusals below cannot come from a user who
  // declined.
  agree();
  // The system's own program for the file, after the warning.
  expect(await open({ withApp: 'python3' })).toEqual(DONE);
  expect([opened, messages.length]).toEqual([[target], 1]);

  // Gives the interpreter a viewer's name; the refusal must follow from what the link leads to.
  symlinkSync(python, join(bin, 'soffice'));
  const refusal = refused('不允许以此方式用 soffice 打开文件');
  expect(await open({ withApp: 'soffice' })).toEqual(refusal);
  install('libreoffice');
  expect(await open({ withApp: 'libreoffice', args: ['macro:///a'] })).toMatchObject({
    success: false,
  });
  // Still the one question from the first call: both viewer requests were turned down without
  // asking.
  expect(messages.length).toBe(1);
});

test('a file that may carry macros opens where it was pressed for, not behind the name of a link', async () => {
  const { call, documents, opened, messages } = await startBridge();
  const open = (target: string) => call('open', { action: 'open_file', target });
  const target = put(join(documents, '台账.xlsm'));
  // Asked for under its own .xlsm name, the file opens with no question.
  expect(await open(target)).toEqual(DONE);
  const link = join(documents, '发票.pdf');
  symlinkSync(target, link);
  // The same file behind a .pdf name draws the warning, which nobody has agreed to here, so opened
  // keeps its single entry.
  expect(await open(link)).toEqual(refused('用户取消'));
  expect([opened, messages.length]).toEqual([[target], 1]);
});

test('an application is a local program, and the question shows its full path', async () => {
  const { call, downloads, install, agree, messages, started } = await startBridge();
  const open = (target: string) => call('open', { action: 'open_app', target });
  const program = install('soffice');
  const script = put(join(downloads, 'run'), '#!/bin/sh');
  // In turn: a script in the downloads folder, a path with a doubled slash, a network path, a
  // protocol address, a relative path, and a name for which nothing is installed.
  for (const target of [
    script,
    `/${program}`,
    '\\\\host\\a.exe',
    'ms-msdt:/id',
    '../bin/soffice',
    'Word',
  ]) {
    expect(await open(target)).toEqual(refused(`未找到本机应用程序: ${target}`));
  }
  expect(await open(program)).toEqual(refused('用户取消'));
  agree();
  // A display name is resolved to the same program, and the question shows the path found instead
  // of the name typed.
  expect(await open('LibreOffice')).toEqual(DONE);
  expect(messages.map(({ message }) => message)).toEqual([
    `启动应用: ${program}`,
    `启动应用: ${program}`,
  ]);
  // One start for two questions, because the first was declined.
  expect(started).toEqual([{ program, args: [] }]);
});

// The last row shows how a draft is rebuilt: BCC and attach are dropped and Subject is lowercased.
// The stray "%" becomes %25, and the line break in the subject becomes a space, so "Bcc:x" stays
// part of its text. In the body, %0A becomes %0D%0A.
test.each([
  ['open_url', 'https://a.example/?q=1', 'https://a.example/?q=1'],
  ['mailto', 'li@a.cn', 'mailto:li@a.cn'],
  ['mailto', 'mailto:li@a.cn?subject=Hi%20there', 'mailto:li@a.cn?subject=Hi%20there'],
  [
    'mailto',
    'li@a.cn,wu@a.cn?BCC=x@b.cn&attach=/a&Subject=6%\nBcc:x&body=a?%0Ab',
    'mailto:li@a.cn,wu@a.cn?subject=6%25%20Bcc%3Ax&body=a%3F%0D%0Ab',
  ],
])('%s opens %j without a question', async (action, target, address) => {
  const { call, opened, messages } = await startBridge();
  expect(await call('open', { action, target })).toEqual(DONE);
  expect([opened, messages]).toEqual([[address], []]);
});

// The scheme must be in lower case, and an encoded "?" in a mail address does not start its
// parameters.
test.each([
  ['open_url', 'HTTPS://a.example', '仅支持 http/https URL'],
  ['open_url', 'file:///etc/passwd', '仅支持 http/https URL'],
  ['mailto', 'li@localhost', '无效的邮件地址'],
  ['mailto', 'li@a.cn%3Fbcc=x', '无效的邮件地址'],
  ['print', 'a', '未知操作: print'],
])('%s refuses %s', async (action, target, error) => {
  const { call, opened } = await startBridge();
  expect(await call('open', { action, target })).toEqual(refused(error));
  expect(opened).toEqual([]);
});
