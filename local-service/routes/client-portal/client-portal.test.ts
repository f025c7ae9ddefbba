/*
 * Runs the client portal through its HTTP routes against a test service, using the example
 * channels each account starts with. The expected figures come from those examples and their
 * order, so changing the seeded conversations can break these tests. Together the tests follow
 * messages, digests, files and tasks from the firm's side to the client's page.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { formWith, testService } from '#local-service/core/testing.ts';
import type { Digest, Message } from './records.ts';

const BASE = '/api/v1/client-portal';
const signIn = testService();

/**
 * The first invite is the example whose client writes back. The result joins the signed-in
 * client's calls with that invite's fields and the base address of its channel.
 */
async function firstChannel() {
  const client = signIn();
  const [invite] = await client.get<{ channel_id: string; link: string }[]>(`${BASE}/invites`);
  return { ...client, ...invite!, channel: `${BASE}/channels/${invite!.channel_id}` };
}

test('one client writes back after a few seconds, but not to a private note', async () => {
  // Only Date is replaced, so real timers keep running for the requests.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { get, post, channel, channel_id } = await firstChannel();
  const unread = async () =>
    (await get<{ unread: Record<string, number> }>(`${BASE}/channels/unread`)).unread[channel_id];
  // The example ends with two client messages after the firm's last line.
  expect(await unread()).toBe(2);
  // Reading the messages marks them as seen, which brings the count to zero.
  await get(`${channel}/messages`);

  // The client can't read this note, so no answer becomes due, even ten seconds later.
  await post(`${channel}/messages`, { content: '内部', visible_to: ['demo-colleague'] });
  vi.advanceTimersByTime(10_000);
  await post(`${channel}/messages`, { content: '您好', visible_to: 'all' });
  expect(await unread()).toBe(0);
  // The answer is due 4 seconds after the public message; at 5 seconds the next look adds it.
  vi.advanceTimersByTime(5000);
  expect(await unread()).toBe(1);
});

test("the client's page shows nothing internal, and other accounts reach nothing", async () => {
  const { post, put, call, channel, link } = await firstChannel();
  for (const body of [
    { digest_type: 'internal_memo', visible_to: [] },
    { digest_type: 'summary', visible_to: 'all' },
  ]) {
    const { digest_id } = await post<Digest>(`${channel}/digests`, body);
    await put(`${BASE}/digests/${digest_id}`, { status: 'published' });
  }
  // fetch follows the redirect after the post, so the text is the conversation page with the new
  // message in it.
  const seen = await (
    await fetch(link, { method: 'POST', body: new URLSearchParams({ content: '<b>收到' }) })
  ).text();
  expect(seen).toContain('对话摘要');
  expect(seen).toContain('周敏：&lt;b&gt;收到');
  expect(seen).not.toMatch(/续约报价|内部备忘/);
  // Leaving out visible_to is refused; it doesn't default to everybody.
  expect((await call('POST', `${channel}/messages`, { content: '给谁？' })).status).toBe(422);
  expect((await signIn().call('GET', `${channel}/messages`)).status).toBe(404);
});

test('a file comes back as it was sent; action items become tasks once', async () => {
  const { get, post, service, channel, channel_id } = await firstChannel();
  const form = formWith('清单.txt', '两张发票');
  form.append('channel_id', channel_id);
  form.append('visible_to', 'a,b');
  const { file_id, visible_to } = await post<Message>(`${BASE}/upload`, form);
  expect(visible_to).toEqual(['a', 'b']);
  expect(await (await fetch(`${service.origin}${BASE}/files/${file_id}`)).text()).toBe('两张发票');
  expect(await get(`${BASE}/search?q=${encodeURIComponent('社保')}`)).toMatchObject({
    results: [{ channel_name: '简木家居（演示）' }],
  });

  const { digest_id } = await post<Digest>(`${channel}/digests`, {
    digest_type: 'action_items',
    visible_to: 'all',
  });
  // The digest lists two open tasks that already exist and one closing item, so the first call
  // creates one task and the second none.
  for (const created_count of [1, 0])
    expect(await post(`${channel}/tasks/from-digest`, { digest_id })).toEqual({ created_count });
});
