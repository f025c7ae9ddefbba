import { afterEach, expect, test, vi } from 'vitest';
import type { CopilotReply } from '#bridge/automation/ecommerce-cs.ts';
import { freshComponent } from '../testing/fresh.ts';

const start = () =>
  freshComponent('ecommerceCs', async (window) => {
    const component = await import('./channels.ts');
    component.setupEcommerceCsBridgeIPC();
    component.setEcommerceCSMainWindow(window);
  });
afterEach(() => void vi.useRealTimers());

const draft = {
  customerName: '王女士',
  customerQuery: '什么时候发货？',
  aiReply: '亲，今天 18 点前发出。',
  confidence: 0.9,
  sourceApp: 'qianniu',
};
const none = { pending: 0, copied: 0, sent: 0, skipped: 0, escalated: 0 };

test.each([
  ['jushuitan', true, 'safe', 'ai_direct', '安全区应用，AI 可直接操作'],
  ['feige', false, 'readonly', 'human_clipboard', '只读区应用，请手动粘贴发送（防封号）'],
  ['wechat', false, 'banned', 'forbidden', '红线区应用，禁止任何自动化操作'],
  ['dingtalk', false, undefined, undefined, '未知应用'],
  ['constructor', false, undefined, undefined, '未知应用'],
])('may the AI write into %s: %s', async (key, canWrite, zone, writePolicy, reason) => {
  const { call } = await start();
  expect(await call('canWrite', key)).toEqual({ canWrite, zone, writePolicy, reason });
  expect((await call('getAppSafety', key)) !== null).toBe(zone !== undefined);
  expect((await call('getErpProfile', key)) !== null).toBe(zone === 'safe');
});

test('a draft is queued under an id of its own, copied with a notice, and stays open', async () => {
  const { call, desktop, window } = await start();
  const reply = await call<CopilotReply>('addReply', { ...draft, id: 'mine', status: 'sent' });
  expect(reply).toMatchObject({ ...draft, status: 'pending' });
  expect(reply.id).toMatch(/^cr_\d{13}_[0-9a-z]{6}$/);
  expect(window.sent('ecommerceCs:newReply')).toEqual([reply]);
  const second = await call<CopilotReply>('addReply', { aiReply: { text: 1 } });
  expect(second).toMatchObject({ customerName: '客户', aiReply: '', sourceApp: 'unknown' });

  expect(await call('copyReply', reply.id)).toEqual({ success: true });
  expect(desktop.clipboard.text).toBe(draft.aiReply);
  expect(desktop.recorded.notices).toMatchObject([{ title: 'AI 回复已复制 — 王女士' }]);
  const copied = { ...reply, status: 'copied', copiedAt: expect.any(String) };
  expect(window.sent('ecommerceCs:replyUpdated')).toEqual([copied]);
  expect(await call('pendingReplies')).toEqual([copied, second]);
});

test('an unknown id or a clipboard that refuses changes nothing', async () => {
  const { call, desktop, window } = await start();
  const missing = { success: false, error: '回复不存在' };
  expect(await call('copyReply', 'cr_1')).toEqual(missing);
  expect(await call('updateStatus', 'cr_1', 'sent')).toEqual(missing);
  const { id } = await call<CopilotReply>('addReply', draft);
  desktop.platform.clipboard.writeText = () => Promise.reject(new Error('剪贴板被占用'));
  expect(await call('copyReply', id)).toEqual({ success: false, error: '剪贴板被占用' });
  expect(await call('stats')).toEqual({ ...none, pending: 1 });
  expect([desktop.recorded.notices, window.sent('ecommerceCs:replyUpdated')]).toEqual([[], []]);
});

test('a settled reply leaves after a minute, unless it was taken up again', async () => {
  const { call } = await start();
  const add = async () => (await call<CopilotReply>('addReply', draft)).id;
  const [sent, reopened, odd] = [await add(), await add(), await add()];
  vi.useFakeTimers();
  await call('updateStatus', sent, 'sent');
  await call('updateStatus', reopened, 'skipped');
  await call('updateStatus', reopened, 'pending');
  await call('updateStatus', odd, 'toString');
  vi.advanceTimersByTime(59_999);
  expect(await call('stats')).toEqual({ ...none, pending: 1, sent: 1 });
  vi.advanceTimersByTime(1);
  expect(await call('stats')).toEqual({ ...none, pending: 1 });
  expect(await call('pendingReplies')).toMatchObject([{ id: reopened }]);
});

test('the queue ends with its user, who finds it again after signing in once more', async () => {
  const { call, desktop } = await start();
  const { setupSessionIPC } = await import('../../storage/session/channels.ts');
  setupSessionIPC();
  const signIn = (email: string) => desktop.call('session:set', 'auth_user', { email });
  await signIn('a@kiv.example');
  const reply = await call<CopilotReply>('addReply', draft);
  await desktop.call('session:remove', 'auth_user');
  await signIn('a@kiv.example');
  expect(await call('pendingReplies')).toEqual([reply]);
  await desktop.call('session:remove', 'auth_user');
  await signIn('b@kiv.example');
  expect(await call('pendingReplies')).toEqual([]);
  expect(await call('stats')).toEqual(none);
});
