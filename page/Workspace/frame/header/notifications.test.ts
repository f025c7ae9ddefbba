/*
 * Tests for the account notifications and their age texts, run with a stubbed bridge and `fetch`.
 * Each test chooses the service's reply by assigning `service`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/auth-store.ts';
import { AccountNotificationStore } from './notification-store.ts';
import { notificationAge } from './notification-texts.ts';

const store = () => AccountNotificationStore.getState();
const item = (id: string, is_read: boolean) => ({
  id,
  type: 'invoice_issued',
  channel: 'db',
  message: '发票已开具',
  is_read,
  created_at: '2026-12-26T08:00:00Z',
});
let service: () => Response;

beforeEach(() => {
  vi.stubGlobal('zideverBridge', {});
  // `service` is looked up at each call, so a test can change the reply halfway without stubbing
  // `fetch` again.
  vi.stubGlobal('fetch', async () => service());
  // Unstubbing globals doesn't reset this store, so token and user are set anew before each test.
  useAuthStore.setState({ token: 't', user: { name: '甲', email: 'a@example.com' } });
});
afterEach(() => vi.unstubAllGlobals());

test('the list outlives a failure, and belongs to one user', async () => {
  service = () =>
    Response.json({ notifications: [item('a', false), item('b', true), item('c', false)] });
  await store().fetchNotifications();
  expect(store().unreadCount).toBe(2);

  service = () => new Response('', { status: 500 });
  await store().fetchNotifications();
  expect(store()).toMatchObject({ unreadCount: 2, loading: false });

  await store().markAsRead('a');
  expect(store().unreadCount).toBe(1);
  service = () => {
    throw new TypeError('Failed to fetch');
  };
  await store().markAllRead();
  expect(store().unreadCount, 'the service never heard of it').toBe(1);

  useAuthStore.setState({ user: { name: '乙', email: 'b@example.com' } });
  expect(store()).toMatchObject({ items: [], unreadCount: 0 });
});

/**
 * Negative seconds give a time in the future.
 */
const ago = (seconds: number) =>
  notificationAge(new Date(Date.now() - seconds * 1000).toISOString());

test('an age is told in whole units', () => {
  // Covers both sides of the first limit: 59 seconds are still "刚刚", 60 are one minute. 61 minutes
  // and 25 hours show that the remainder is dropped.
  expect([-30, 59, 60, 61 * 60, 25 * 3600].map(ago)).toEqual([
    '刚刚',
    '刚刚',
    '1 分钟前',
    '1 小时前',
    '1 天前',
  ]);
  expect(notificationAge('gestern')).toBe('');
});
