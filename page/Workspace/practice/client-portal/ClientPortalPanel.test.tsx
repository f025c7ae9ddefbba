/*
 * Drives the whole client panel as a user would, by labels and visible text, against a stubbed
 * service. The tests share one concern above all: nothing typed or chosen may be lost or reach the
 * wrong client when the service refuses, answers late or answers oddly. Most steps follow one
 * pattern: stub an answer, press, wait with settled, then check the screen or the recorded
 * requests. The helpers at the top and in the middle cover a refusal followed by success, and the
 * choice of a file.
 */
import { act } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { reload } from '#page/service/queries/query.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { unsentTexts } from '#page/session/unsent.ts';
import { field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { unreadQuery } from './data/unread.ts';
import { open, PORTAL, pressKey, pressRow } from './testing.ts';

/**
 * A function, so that each call reads the log as it is then. textContent joins the elements
 * without spaces, which is why expected texts run together.
 */
const log = () => document.querySelector('[role=log]')!.textContent;

/** Presses twice: against a refusal, after which the field must be as it was, and against the service. */
async function refusedThenDone(button: string, label: string): Promise<void> {
  // Remembered before the first press, to compare with what the refusal leaves behind.
  const { value } = field(label);
  stubService({ 'POST *': refusal(500, `${button}被拒绝`) });
  await press(button);
  await settled();
  expect(shown()).toContain(`${button}被拒绝`);
  expect(field(label).value).toBe(value);
  // Without this the second press would meet the refusal again.
  stubService();
  await press(button);
  await settled();
}

test('from the invitation to a finished task, and no refusal costs what was typed', async () => {
  await openPanel('clients');
  await press('创建新对话');
  await type('客户名称', ' 远山物流 ');
  await refusedThenDone('创建邀请链接', '客户名称');
  // The name was typed with spaces around it; the row must begin with the name itself.
  expect(document.querySelector('nav li')!.textContent).toMatch(/^远山物流/);

  await press('快捷回复');
  await press('新建模板');
  await type('标题', '催款');
  await type('内容', '请于月底前付款');
  await refusedThenDone('保存', '内容');
  await open('催款');
  await refusedThenDone('发送', '消息');
  expect(log()).toContain('请于月底前付款');
  expect(field('消息').value).toBe('');

  await press('@AI 专家');
  await press('财务顾问');
  await settled();
  expect(shown()).toContain('财务顾问 草稿 — 审核后发布置信度 82%');
  await press('修改');
  await type('修改草稿', '改过的答复');
  await refusedThenDone('发布修改版', '修改草稿');
  expect(log()).toContain('改过的答复');
  expect(shown()).not.toContain('审核后发布');

  await open('1人');
  await press('邀请专业人员');
  // Slash and question mark have a meaning in URLs, so an ID put into a path unescaped would
  // change the address.
  await type('用户 ID', 'a/b?c');
  await type('显示名称', '张律师');
  await refusedThenDone('邀请加入', '显示名称');
  await open('任务', '新建任务');
  await type('任务标题', '寄出合同');
  // The task is assigned by the same ID, yet its card must show the display name 张律师.
  await type('负责人', 'a/b?c');
  await refusedThenDone('创建', '任务标题');
  await open('开始', '完成');
  expect(shown()).toContain('已完成1寄出合同中👤 张律师');
  await press('移除 张律师');
  await open('统计');
  expect(shown()).toContain('任务完成率100%');
  // One member remains after 张律师 was removed.
  expect(shown()).toContain('专业团队 (1)');
  await open('全局仪表板');
  expect(shown()).toContain('活跃频道4/4');
});

test('Enter sends once, and what is typed meanwhile stays', async () => {
  await openPanel('clients');
  await open('北辰户外');
  // Keeps the request open until the test resolves it, so that typing can go on meanwhile.
  const answer = deferred();
  const sent = stubService({ 'POST *': answer.promise });
  // Three cases that must not send: a blank message, Shift with Enter, and the Enter that confirms
  // a word in an input method.
  await type('消息', '  ');
  await pressKey('消息', 'Enter');
  await type('消息', '第一句');
  await pressKey('消息', 'Enter', { shiftKey: true });
  await pressKey('消息', 'Enter', { isComposing: true });
  expect(sent.filter(({ method }) => method === 'POST')).toEqual([]);
  await pressKey('消息', 'Enter');
  // The first request is still open, so this second Enter must not send 第一句 again.
  await pressKey('消息', 'Enter');
  // On success only the part that was sent leaves the field: 第一句第二句 becomes 第二句.
  await type('消息', '第一句第二句');
  answer.resolve({});
  await settled();
  expect(sent.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(field('消息').value).toBe('第二句');
});

test('a message that fails late names its client, who is marked until it is sent or deleted', async () => {
  const lookAway = await openPanel('clients');
  await open('北辰户外');
  const answer = deferred();
  stubService({ 'POST */messages': answer.promise });
  await type('消息', '合同已寄出');
  await press('发送');
  await pressRow('青禾食品');
  // The request fails only after the user has gone to another client and then away from the panel,
  // so the message has to name the client it was for.
  await lookAway();
  answer.resolve(refusal(500, '服务维护中'));
  await settled();
  expect(shown()).toContain('给「北辰户外（演示）」的消息未发出：服务维护中');
  expect(shown()).toMatch(/北辰户外（演示）待核对/);
  await open('北辰户外');
  expect(field('消息').value).toBe('合同已寄出');
  // A lone space counts as an empty message, which removes the mark.
  await type('消息', ' ');
  expect(shown()).not.toMatch(/（演示）待核对/);
});

/** The user chooses this file wherever one is asked for. */
function choosing(name: string): void {
  // A test can't operate the browser's file dialog, so the click itself delivers the file.
  const click = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    // An input's files can't be filled with an ordinary array; a property defined on the element
    // hides the built-in one.
    Object.defineProperty(this, 'files', { value: [new File(['x'], name)] });
    this.dispatchEvent(new Event('change'));
  });
  // Restores the click even when the test fails, so that later tests get the real one.
  onTestFinished(() => click.mockRestore());
}

test('a file goes to the chosen readers; a rejected draft to nobody in particular', async () => {
  await openPanel('clients');
  await open('青禾食品', '林晓雯', '周敏');
  choosing('底稿.pdf');
  // The upload succeeds while the review is refused with 410; the draft must vanish all the same.
  const sent = stubService({ [`${PORTAL}/upload`]: {}, '*/review': refusal(410) });
  await press('上传文件');
  await settled();
  await press('@AI 专家');
  await press('法律顾问');
  await settled();
  await open('丢弃');
  expect(shown()).not.toContain('审核后发布');
  // The POST in the middle is the question to the expert. The order follows the presses above.
  const [upload, , review] = sent.filter(({ method }) => method === 'POST');
  expect((upload!.body as FormData).get('visible_to')).toBe('demo-colleague,demo-周敏');
  // The two readers chosen for the file don't carry over to the rejection, which goes out with
  // "all".
  expect(review!.body).toEqual({ action: 'reject', edited_content: '', visible_to: 'all' });
});

test('a refused file waits with its client and its readers, and goes there when it is tried again', async () => {
  const lookAway = await openPanel('clients');
  await open('青禾食品', '林晓雯');
  choosing('底稿.pdf');
  stubService({ [`${PORTAL}/upload`]: refusal(413, '文件太大') });
  await press('上传文件');
  await settled();
  await open('北辰户外');
  // While another client is open, the waiting file must not show there.
  expect(shown()).not.toContain('底稿.pdf → ');
  await lookAway();
  expect(shown()).toMatch(/青禾食品（演示）待核对/);

  // Another message goes to everybody meanwhile.
  await open('青禾食品', '全员');
  // Choosing 全员 for the conversation leaves the file's own reader as it was, and the retry below
  // sends to that reader alone.
  expect(shown()).toMatch(/底稿\.pdf → 林晓雯.*文件太大/);
  const sent = stubService({ [`${PORTAL}/upload`]: {} });
  await press('重试 底稿.pdf');
  await settled();
  const upload = sent.find(({ method }) => method === 'POST')!.body as FormData;
  expect(upload.get('visible_to')).toBe('demo-colleague');
  expect(shown()).not.toContain('底稿.pdf → ');
  expect(shown()).not.toMatch(/（演示）待核对/);
});

test('a notice for each count that rises and has a preview', async () => {
  const notices: string[] = [];
  // A function declaration, since an arrow function can't be called with "new".
  function Notice(_: string, { body }: { body: string }) {
    notices.push(body);
  }
  vi.stubGlobal('Notification', Object.assign(Notice, { permission: 'granted' }));
  onTestFinished(() => void vi.unstubAllGlobals());
  let count = 100;
  stubService({
    [`${PORTAL}/invites`]: [{ channel_id: 'a', client_name: '甲' }],
    // A function, so that each request sees the current value of count.
    [`${PORTAL}/channels/unread`]: () => ({
      unread: { a: count, b: count },
      previews: { a: { sender_name: '周敏', content: '字'.repeat(70) } },
    }),
  });
  await openPanel('clients');
  expect(shown()).toContain('甲99+');
  // The loop assigns the outer variable that the stub reads. Opening at 100 and the rise from 0 to
  // 1 give one notice each; the repeated 100 and the fall to 0 give none.
  for (count of [100, 0, 1]) await act(() => reload(unreadQuery.queryKey));
  // Channel b has the same counts but no preview, so it stays silent. The 70 characters of a are
  // cut to 60.
  expect(notices).toEqual(Array(2).fill(`周敏: ${'字'.repeat(60)}`));
});

test('a search is taken literally, and Escape ends it', async () => {
  await openPanel('clients');
  await open('青禾食品');
  // As a pattern, a.( would be invalid, and with a free dot it would match ab( too. Only A.( and
  // a.( may be marked, whatever their case, and the tags must appear as text.
  stubService({ [`${PORTAL}/*/search`]: { results: [{ content: '<b>A.(</b> ab( a.(' }] } });
  await press('搜索消息');
  await type('搜索内容', 'a.(');
  await pressKey('搜索内容', 'Enter');
  await settled();
  expect(shown()).toContain('1 条结果<b>A.(</b>');
  expect([...document.querySelectorAll('mark')].map((mark) => mark.textContent)).toEqual([
    'A.(',
    'a.(',
  ]);
  await pressKey('搜索内容', 'Escape');
  expect(shown()).not.toContain('条结果');
});

// "constructor" is a name that plain objects inherit, so a careless lookup in a table of statuses
// would find something. The other fields have wrong types.
test.each([
  ['refusals', refusal(500, '维护中')],
  ['odd answers', [null, { status: 'constructor', role: 7, visible_to: 3, created_at: {} }]],
])('every view stands %s', async (_, answer) => {
  // The invitations succeed in both runs, as the views can't be reached without a client; their
  // null and empty entries are part of the trial.
  stubService({
    [`${PORTAL}/invites`]: [{ channel_id: 'a', client_name: '甲' }, null, {}],
    [`${PORTAL}/*`]: answer,
  });
  await openPanel('clients');
  for (const view of ['甲', '文档', '任务', '统计', '全局仪表板']) {
    await open(view);
    expect(shown()).not.toMatch(/undefined|NaN|\[object|Invalid/);
    // Only the refusal is a Response, so the error must show in that run and not in the other.
    expect(shown().includes('加载失败维护中')).toBe(answer instanceof Response);
  }
});

test('the messages of each day stand below their date', async () => {
  // Built in local time, so the expected 12:00 holds in whatever zone the test runs.
  const [eve, noon] = [new Date(2025, 11, 31, 12), new Date(2026, 2, 15, 12)].map((time) =>
    time.toISOString(),
  );
  stubService({
    [`${PORTAL}/invites`]: [{ channel_id: 'a', client_name: '甲' }],
    [`${PORTAL}/*/messages`]: [
      { message_id: '1', content: '旧', created_at: eve },
      // Without saying so, it's UTC as well.
      { message_id: '2', content: '新', created_at: noon!.slice(0, 19) },
      { message_id: '3', content: '又', created_at: noon },
    ],
  });
  await openPanel('clients');
  await open('甲');
  // The third message shares its day with the second and gets no date of its own.
  expect(log()).toMatch(/^2025年12月31日旧12:002026年3月15日新12:00又12:00$/);
});

test('a message that was typed is named before the program ends, until it is sent', async () => {
  await openPanel('clients');
  await open('北辰户外');
  await type('消息', '请于周五前寄回合同');
  expect(unsentTexts()).toEqual(['未发出的客户消息「请于周五前寄回合同」']);
  // With nobody signed in the text must not be named; once the user is back, it counts again.
  const { user } = useAuthStore.getState();
  useAuthStore.setState({ user: null });
  expect(unsentTexts(), 'on the sign-in screen').toEqual([]);
  useAuthStore.setState({ user });
  await press('发送');
  await settled();
  expect(unsentTexts()).toEqual([]);

  await press('@AI 专家');
  await press('财务顾问');
  await settled();
  await press('修改');
  await type('修改草稿', '改过的答复');
  // An edited draft follows the same rule: a refused publication leaves it unsent until a later
  // one succeeds.
  stubService({ '*/review': refusal(500) });
  await press('发布修改版');
  await settled();
  expect(unsentTexts()).toEqual(['未发出的客户消息「改过的答复」']);
  stubService();
  await press('发布修改版');
  await settled();
  expect(unsentTexts()).toEqual([]);
});
