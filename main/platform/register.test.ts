import { assertType, expect, test } from 'vitest';
import { call } from '#bridge/contract.ts';
import { anything, isNumber, isText, optional, recordWith } from '../support/values/checked.ts';
import type { CheckedHandlers } from './checked-handler.ts';
import { usePlatform } from './index.ts';
import { memoryPlatform } from './memory.ts';
import { noArgs, registerChannels, withArgs } from './register.ts';

const rows = {
  repeat: call('trial:repeat')<(text: string, times?: number) => string>(),
  count: call('trial:count')<() => number>(),
  send: call('trial:send')<(letter: { text: string; to?: string }) => void>(),
};
const repeat = (text: string, times = 2): string => text.repeat(times);

test('what was left out reaches no handler as null, and what is too much not at all', async () => {
  const desktop = memoryPlatform();
  usePlatform(desktop.platform);
  registerChannels(rows, {
    'trial:repeat': withArgs([isText, optional(isNumber)], repeat),
    'trial:count': noArgs((...args: unknown[]) => args.length),
    'trial:send': withArgs([recordWith({ text: isText, to: optional(isText) })], () => {}),
  });
  expect(await desktop.call('trial:repeat', '甲', null)).toBe('甲甲');
  expect(await desktop.call('trial:count', 1, 2)).toBe(0);
  await expect(desktop.call('trial:repeat', '甲', '3')).rejects.toThrow('第 2 个参数格式不正确');
});

type Handlers = CheckedHandlers<typeof rows>;

test('a handler whose arguments are not all checked does not compile', () => {
  // @ts-expect-error -- no check
  assertType<Handlers['trial:repeat']>(repeat);
  // @ts-expect-error -- none either, though there is no argument
  assertType<Handlers['trial:count']>(() => 1);
  // @ts-expect-error -- the second argument would get lost
  assertType<Handlers['trial:repeat']>(withArgs([isText], repeat));
  // @ts-expect-error -- a call that leaves out the second argument would fail
  assertType<Handlers['trial:repeat']>(withArgs([isText, isNumber], repeat));
  // @ts-expect-error -- every proper call would fail
  assertType<Handlers['trial:repeat']>(withArgs([isNumber, anything], () => ''));
  // @ts-expect-error -- the optional field could hold anything
  assertType<Handlers['trial:send']>(withArgs([recordWith({ text: isText })], () => {}));
  // @ts-expect-error -- the handler takes less than the check lets pass
  withArgs([anything, optional(isNumber)], repeat);
  // @ts-expect-error -- the handler takes more than is checked
  withArgs([], (text: string) => text);
});
