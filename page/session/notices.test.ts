/*
 * Plays the local database with stubs to check two rules of the notices: they belong to one
 * account, and the limit of 50 is kept at the cost of the title that came most often.
 */
import { expect, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { keepNotice, useDesktopNotices } from './notices.ts';

const USER = 'a@kiv.example';

test('a reminder that comes while its user has yet to sign in again is there afterwards', async () => {
  const kept = new Map<string, string>();
  // Without an account the back end means the one whose jobs it goes on with.
  stubBridge({
    lists: {
      // An undefined account takes the default `USER`, so what is written before the sign-in is
      // found under the same name after it.
      read: (name: string, account = USER) => kept.get(`${account}/${name}`) ?? null,
      write: (name: string, json: string, account = USER) =>
        Boolean(kept.set(`${account}/${name}`, json)),
    },
  });
  await keepNotice('申报', '甲公司');
  useAuthStore.setState({ user: { name: 'a', email: USER } });
  await vi.waitFor(() =>
    expect(useDesktopNotices.getState().notices).toMatchObject([{ title: '申报', is_read: false }]),
  );
  useAuthStore.setState({ user: { name: 'b', email: 'b@kiv.example' } });
  expect(useDesktopNotices.getState().notices).toEqual([]);
});

test('a folder that fills all night drives out no reminder', async () => {
  stubBridge({ lists: { read: () => null, write: () => true } });
  await keepNotice('开庭', '明早九点');
  for (let page = 0; page < 200; page += 1) await keepNotice('新扫描件', `第 ${page} 页`);
  const { notices } = useDesktopNotices.getState();
  expect(notices).toHaveLength(50);
  // Of 201 notices 50 stay: the reminder, though it is the oldest, and 49 scans.
  expect([notices[0], notices.at(-1)]).toMatchObject([{ body: '第 199 页' }, { title: '开庭' }]);
});
