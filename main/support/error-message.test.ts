/*
 * Provokes real and imitated failures and compares the words that errorMessage finds for them.
 * Each error also goes through readable first, which must not change the words.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer, type AddressInfo } from 'node:net';
import { expect, test } from 'vitest';
import { errorMessage, readable } from './error-message.ts';

/**
 * The syscall must not begin with "spawn", or the error would be told as a program that can't be
 * started.
 */
const code = (name: string) => () => {
  throw Object.assign(new Error(`${name}: in English`), { code: name, syscall: 'open' });
};

/**
 * The server closes as soon as the request arrives and sends no answer. fetch then rejects with a
 * TypeError whose cause carries the reason.
 */
async function hangUp(): Promise<void> {
  const server = createServer((socket) => socket.on('data', () => socket.end())).listen(0);
  await once(server, 'listening');
  try {
    await fetch(`http://127.0.0.1:${(server.address() as AddressInfo).port}/`);
  } finally {
    server.close();
  }
}

/**
 * Built in a loop, since only JSON.stringify is meant to run out of stack, not the making of the
 * data.
 */
const nested = (depth: number): unknown => {
  let data: unknown = '';
  for (let level = 0; level < depth; level += 1) data = [data];
  return data;
};

test.each<[why: string, fail: () => unknown, told: string]>([
  ['a read-only disk', code('EROFS'), '磁盘是只读的，无法写入'],
  ['a full disk', code('ENOSPC'), '磁盘已满，请先清理'],
  [
    'a firm that reads along',
    code('SELF_SIGNED_CERT_IN_CHAIN'),
    '服务器的证书不受信任，请联系网络管理员',
  ],
  ['a code without words', code('EXDEV'), '系统无法完成此操作（EXDEV）'],
  ['a missing file', () => readFileSync('/nowhere/a'), '文件不存在'],
  ['half a file', () => JSON.parse('{"a'), '内容的格式不正确，无法读取'],
  ['a server that hangs up', hangUp, '网络连接中断'],
  [
    'a program that is not there',
    () => once(spawn('no-such-program'), 'exit'),
    '无法启动程序 no-such-program',
  ],
  [
    'data without end',
    () => JSON.stringify(nested(100_000)),
    '内容的嵌套层级过多，无法处理，请简化后再试',
  ],
  ['our own words', () => Promise.reject(new Error('请先登录')), '请先登录'],
])('%s has a Chinese reason', async (_why, fail, told) => {
  // Calling it inside then() turns a direct throw into a rejection, so both kinds of failure are
  // caught alike.
  const error: unknown = await Promise.resolve()
    .then(fail)
    .catch((thrown: unknown) => thrown);
  expect(errorMessage(error)).toBe(told);
  expect(errorMessage(readable(error))).toBe(told);
});

test('on Windows a file that is open elsewhere is not a matter of rights', () => {
  const refused = Object.assign(new Error('EPERM: in English'), {
    code: 'EPERM',
    syscall: 'rename',
  });
  // The whole descriptor is kept, so that finally can restore the property as it was for later
  // tests.
  const system = Object.getOwnPropertyDescriptor(process, 'platform')!;
  Object.defineProperty(process, 'platform', { ...system, value: 'win32' });
  try {
    expect(errorMessage(refused)).toBe('文件正被其他程序占用，请关闭后重试');
  } finally {
    Object.defineProperty(process, 'platform', system);
  }
});
