import { act } from 'react';
import { expect, test } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { AccountNotificationCenter } from './AccountNotificationCenter.tsx';
import { notificationAge } from './notification-texts.ts';

const LIST = 'GET /api/v1/account/notifications';
const unread = () => document.querySelector('[aria-label=通知]')?.textContent;

async function openCenter(): Promise<void> {
  await signIn();
  await mount(<AccountNotificationCenter />);
  await settled();
  await press('通知');
}

test('only what the service has marked counts as read, and the list outlives a failure', async () => {
  await openCenter();
  await act(async () => document.querySelector<HTMLElement>('li button')!.click());
  await settled();
  expect(unread()).toBe('3');

  stubService({ '*': refusal(500, '暂时无法处理') });
  await press('全部已读');
  await press('刷新');
  await settled();
  expect(unread()).toBe('3');
  expect(ToastStore.getState().toasts).toMatchObject([{ message: '暂时无法处理', type: 'error' }]);

  stubService();
  await press('全部已读');
  await settled();
  expect(unread()).toBe('');
});

test('the next user sees neither the list nor a late answer of the one before', async () => {
  await openCenter();
  const late = deferred();
  stubService({ [LIST]: late.promise });
  await press('刷新');

  const next = deferred();
  stubService({ [LIST]: next.promise });
  await act(async () => useAuthStore.setState({ user: { name: '乙', email: 'b@example.com' } }));
  late.resolve({ notifications: [{ id: 'a', title: '甲的合同' }] });
  await eventually(() => expect(unread()).toBe(''));

  next.resolve({ notifications: [{ id: 'b', title: '乙的发票' }] });
  await settled();
  await press('通知');
  expect(shown()).toContain('乙的发票');
  expect(shown()).not.toContain('甲的合同');
});

const ago = (seconds: number) =>
  notificationAge(new Date(Date.now() - seconds * 1000).toISOString());

test('an age is told in whole units', () => {
  expect([-30, 59, 60, 61 * 60, 25 * 3600].map(ago)).toEqual([
    '刚刚',
    '刚刚',
    '1 分钟前',
    '1 小时前',
    '1 天前',
  ]);
  expect(notificationAge('gestern')).toBe('');
});
