/*
 * Follows reminders from the back end's events to the toast and the bell, with the notification
 * service out of reach. Two reminders are sent for one user, one is closed, and then the signed-in
 * user changes and changes back, so that the counts show whose notices are kept.
 */
import { expect, onTestFinished, test } from 'vitest';
import { mount, press, shown } from '#page/testing/mount.tsx';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { noConnection, stubService } from '#page/testing/stub-service.ts';
import { ToastContainer } from '#page/ui/overlays/toasts/ToastContainer.tsx';
import { AccountNotificationCenter } from '#page/Workspace/frame/header/AccountNotificationCenter.tsx';
import { showDesktopNotices } from './desktop-notices.ts';

test('a reminder stays until it is closed, joins the bell without the service too, and is its user’s alone', async () => {
  const bridge = stubBridge();
  // The bridge has to be stubbed first: without one, showDesktopNotices returns undefined and
  // there is nothing to stop at the end.
  onTestFinished(showDesktopNotices()!);
  await signIn('a@kiv.example');
  stubService({ 'GET /api/v1/account/notifications': noConnection });
  await mount(
    <>
      <AccountNotificationCenter />
      <ToastContainer />
    </>,
  );
  const unread = () => document.querySelector('[aria-label=通知]')?.textContent;
  // A reminder comes as two events, one kept for the bell and one shown as a toast. The notice is
  // stored after a dynamic import, hence the wait.
  const remind = async (title: string) => {
    await bridge.emit('scheduler:notice', { title, body: '甲公司' });
    await bridge.emit('scheduler:toast', { title, body: '甲公司', stays: true });
    await settled();
  };
  await remind('申报');
  await remind('开庭');
  expect([shown(), unread()]).toEqual([expect.stringContaining('申报：甲公司'), '2']);
  // Closing a toast that stays marks its notice as read, so the count falls from 2 to 1.
  await press('关闭通知');
  await settled();
  expect(unread()).toBe('1');

  await signIn('b@kiv.example');
  await settled();
  await press('通知');
  expect(shown()).not.toContain('甲公司');

  await signIn('a@kiv.example');
  await settled();
  await press('通知');
  // The later reminder stands first; the s flag lets the dot run across line breaks.
  expect(shown()).toMatch(/开庭：甲公司.*申报：甲公司/s);
  expect(unread()).toBe('1');
});
