/*
 * Drives the mounted clients panel by its visible labels and checks that what belongs to one
 * client or user does not turn up with another, and that private words go to the chosen readers
 * alone. The tests open the panel, then stub the service: the list of requests that the stub
 * returns shows what was sent and to whom, and deferred answers let a request finish after the
 * client or the user has changed.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled, signIn } from '#page/testing/open-panel.tsx';
import { deferred, stubService } from '#page/testing/stub-service.ts';
import { useClientSessionStore } from './data/stores.ts';
import { open, PORTAL, pressKey, pressRow } from './testing.ts';

/**
 * Logs out and in inside one act, so that what both steps change is drawn before the test goes on.
 * With the address of the user who just left, it stands for a sign-in that had expired; the tests
 * call it without one to bring in somebody else.
 */
async function signInAgain(email?: string): Promise<void> {
  await act(async () => {
    useAuthStore.getState().logout();
    await signIn(email);
  });
}

/**
 * Reads the store at each call, so it has to be called while the wanted channel is open. The first
 * test therefore keeps its result before it moves to the other client.
 */
const openChannel = () => `${PORTAL}/channels/${useClientSessionStore.getState().activeChannel}`;

test('words and readers stay with their client, and leave with the user', async () => {
  await openPanel('clients');
  await open('青禾食品', '林晓雯');
  const food = openChannel();
  await type('消息', '底价八万');
  await open('北辰户外');
  expect(field('消息')).toMatchObject({ value: '', placeholder: '输入消息（全员可见）...' });

  await open('青禾食品');
  const sent = stubService();
  await pressKey('消息', 'Enter');
  await settled();
  // The readers chosen before the visit to the other client still hold: the request names one
  // colleague and not 'all'.
  expect(sent.filter(({ method }) => method === 'POST')).toMatchObject([
    {
      path: `${food}/messages`,
      body: { content: '底价八万', message_type: 'text', visible_to: ['demo-colleague'] },
    },
  ]);

  await type('消息', '还没发出');
  const { email } = useAuthStore.getState().user!;
  // As when the sign-in has expired.
  await signInAgain(email);
  await settled();
  expect(field('消息')).toMatchObject({ value: '还没发出', placeholder: '输入私密消息...' });

  // Another user in between empties the session and the inputs, so the first user comes back to no
  // open channel and no leftover words.
  await signInAgain();
  await signInAgain(email);
  await settled();
  expect(shown()).toContain('选择客户或创建新对话');
  await open('青禾食品');
  expect(field('消息').value).toBe('');
});

/**
 * Leaves the request for an invitation hanging and returns a function that answers it, so that the
 * caller can do something in between. The answer holds a channel id alone; createInvite adds the
 * client's name from what was asked.
 */
async function inviteSlowly() {
  await openPanel('clients');
  const answer = deferred();
  stubService({ [`POST ${PORTAL}/invites`]: answer.promise, [`${PORTAL}/channels/new/*`]: [] });
  await press('创建新对话');
  await type('客户名称', '远山物流');
  await press('创建邀请链接');
  return async () => {
    answer.resolve({ channel_id: 'new' });
    await settled();
  };
}

test('a late invitation does not change the client under the user’s hands', async () => {
  const answer = await inviteSlowly();
  await pressRow('北辰户外');
  await type('消息', '写给北辰');
  await answer();
  expect(shown()).toContain('远山物流');
  expect(field('消息').value).toBe('写给北辰');
});

test('a late invitation is not shown to the next user', async () => {
  const answer = await inviteSlowly();
  await signInAgain();
  // Waits for the next user's own list, so that the absence checked below is not just that of a
  // list still loading.
  await eventually(() => expect(shown()).toContain('北辰户外'));
  await answer();
  expect(shown()).not.toContain('远山物流');
});

test('answers that come after a switch show nothing under the other client', async () => {
  await openPanel('clients');
  await open('青禾食品');
  const [draft, messages] = [deferred(), deferred()];
  // Both addresses are built while 青禾食品 is open, since openChannel() follows the store.
  stubService({
    [`${openChannel()}/ai/invoke`]: draft.promise,
    [`${openChannel()}/messages`]: messages.promise,
  });
  await press('@AI 专家');
  await press('法律顾问');
  // Leaves, comes back and leaves again, so that the answers arrive while a third client is on
  // screen.
  await pressRow('简木家居');
  await pressRow('青禾食品');
  await pressRow('北辰户外');
  draft.resolve({ draft_id: 'd', answer: '青禾的机密草稿' });
  messages.resolve({ messages: [{ content: '青禾的机密消息' }] });
  await settled();
  expect(shown()).toContain('仓库租赁合同');
  expect(shown()).not.toContain('机密');
  // The draft was kept under its own channel, so it is there on return.
  await open('青禾食品');
  expect(shown()).toContain('青禾的机密草稿');

  await open('任务');
  expect(shown()).toContain('核对两张进项发票');
  await pressRow('北辰户外');
  expect(shown()).not.toContain('核对两张进项发票');
});

test('an internal memo is published to the team only', async () => {
  await openPanel('clients');
  const sent = stubService();
  // The menu closes once a report is made, which is why 生成报告 is pressed again for the second one.
  await open('青禾食品', '文档', '生成报告', '内部备忘', '生成报告', '客户报告');
  expect(sent.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([
    { digest_type: 'internal_memo', visible_to: [] },
    { digest_type: 'client_report', visible_to: 'all' },
  ]);
  await open('青禾食品（演示）内部备忘');
  expect(shown()).not.toContain('发布给客户');
  await open('发布给团队');
  expect(shown()).toContain('内部备忘已发布');
  await open('返回列表', '青禾食品（演示）客户报告', '发布给客户');
  expect(shown()).toContain('客户报告已发布');
});

test('a note for somebody who is then removed goes neither to them nor to everybody', async () => {
  await openPanel('clients');
  await open('青禾食品', '林晓雯', '3人');
  await type('消息', '内部意见');
  await press('移除 林晓雯');
  await settled();
  expect(shown()).toContain('专业团队 (1)');
  expect(field('消息').placeholder).toBe('输入私密消息...');
  const sent = stubService();
  await pressKey('消息', 'Enter');
  expect(shown()).toContain('请选择可见的成员');
  await open('周敏');
  await pressKey('消息', 'Enter');
  await settled();
  // There is one request in all: Enter with nobody chosen sent nothing and did not fall back to
  // everybody.
  expect(sent.filter(({ method }) => method === 'POST').map(({ body }) => body)).toMatchObject([
    { visible_to: ['demo-周敏'] },
  ]);
});
