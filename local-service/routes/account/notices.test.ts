/*
 * Counts unread notices through the API before and after marking them, to show that the mark is
 * kept and touches one account only.
 */
import { expect, test } from 'vitest';
import { testService } from '#local-service/core/testing.ts';

const signIn = testService();

/**
 * The limit of 30 is well above the number of examples, so none is missed.
 */
async function unread({ get }: ReturnType<typeof signIn>) {
  const path = '/api/v1/account/notifications?limit=30';
  const { notifications } = await get<{ notifications: { is_read: boolean }[] }>(path);
  return notifications.filter(({ is_read }) => !is_read).length;
}

test('notices stay read, for the one who read them', async () => {
  const reader = signIn();
  const before = await unread(reader);
  await reader.post('/api/v1/account/notifications/notice-1/read');
  expect(await unread(reader)).toBe(before - 1);
  await reader.post('/api/v1/account/notifications/mark-all-read');
  // The fresh account must still have all of its notices unread.
  expect([await unread(reader), await unread(signIn())]).toEqual([0, before]);
});
