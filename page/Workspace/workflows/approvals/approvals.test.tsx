/*
 * Tests the approvals feature at three levels: the mounted panel with clicks and typing, the live
 * updates and store without a panel, and the formatting of time left. Service answers are replaced
 * by stubService, which also returns the list of requests sent, so a test can check what was filed
 * or that nothing was asked. Tests that start live updates also stop them, because the user count
 * and socket are shared by the whole module.
 */
import { act } from 'react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { getSolution } from '#page/solutions/index.ts';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, signIn } from '#page/testing/open-panel.tsx';
import {
  deferred,
  noAnswer,
  refusal,
  stubService,
  type SentRequest,
} from '#page/testing/stub-service.ts';
import { runSolutionWorkflow } from '../runs/service/run-workflow.ts';
import { startApprovalsLive, watchApprovals } from './live.ts';
import { formatTimeLeft, minutesLeft } from './looks.ts';
import { ApprovalsStore } from './store.ts';

const see = (text: string) => eventually(() => expect(shown()).toContain(text));
/**
 * Looked up anew on each call, since indexes shift once a decided request leaves the list.
 */
const rows = () => [...document.querySelectorAll<HTMLElement>('button[aria-expanded]')];
/**
 * Clicking toggles, so calling this for a row that is already open would close it.
 */
const openRow = (index: number) => act(async () => rows()[index]?.click());
const state = () => ApprovalsStore.getState();
/**
 * Leaves out the list requests, which are not sent as POST.
 */
const decisions = (sent: SentRequest[]) =>
  sent.filter(({ method }) => method === 'POST').map(({ body }) => body);

async function enter(solutionId: string): Promise<void> {
  await signIn();
  useSolutionStore.setState({ solutionId });
}

afterEach(() => void vi.useRealTimers());

test('each request is listed once and decided with its own note', async () => {
  await openPanel('approvals');
  await see('2 待处理');
  // Stubbed only after the list has loaded, so the recording starts with the decisions.
  const sent = stubService();
  await openRow(0);
  await type('审批备注', '写给律师函的');
  // Opening another row resets the note to empty, so the approval goes out with the default '通过'
  // and not the text typed for the first row.
  await openRow(1);
  await press('通过');
  await see('1 待处理');
  await openRow(0);
  await type('审批备注', '金额有误');
  await press('拒绝');
  await see('暂无待审批事项');
  expect(decisions(sent)).toEqual([
    { status: 'approved', decided_by: 'zidever_user', decision_note: '通过' },
    { status: 'rejected', decided_by: 'zidever_user', decision_note: '金额有误' },
  ]);
});

test('a refused decision is shown and keeps the note', async () => {
  await openPanel('approvals');
  await see('2 待处理');
  // A decision that isn't taken leaves the open row and its note untouched, ready to be sent
  // again.
  stubService({ 'POST *': refusal(403, '没有审批权限') });
  await openRow(0);
  await type('审批备注', '同意');
  await press('通过');
  await see('审批提交失败：没有审批权限');
  expect(field('审批备注').value).toBe('同意');
});

test('a decision under way cannot be made again by reopening its row or the tab', async () => {
  const lookAway = await openPanel('approvals');
  await see('2 待处理');
  // With no answer the request's id stays in the deciding list, which holds the form busy.
  const sent = stubService({ 'POST *': noAnswer });
  await openRow(0);
  await press('通过');
  await openRow(1);
  // Busy is tracked by id, so the second row's form is still free.
  expect(shown()).not.toContain('处理中...');
  await openRow(0);
  await press('拒绝');
  await lookAway();
  await press('拒绝');
  expect(shown()).toContain('处理中...');
  // toMatchObject also compares array length, so a second decision would fail here.
  expect(decisions(sent)).toMatchObject([{ status: 'approved' }]);
});

test('odd items are shown soberly, and a list that is missing is not an empty one', async () => {
  await signIn();
  // Odd on purpose: a null entry, a numeric id and status, an unknown level and an unreadable
  // date.
  const items = [
    null,
    { id: 1, action: null, risk_level: 'extreme', created_at: 'soon', status: 7 },
  ];
  stubService({
    '*/pending': ({ query }) => (query['agent_name'] === 'legal' ? { items } : refusal(500)),
  });
  await openPanel('approvals');
  await see('列表可能不完整');
  await openRow(0);
  // The level 'extreme' adds nothing to the tiles, though its row wears the medium badge; the
  // missing expiry and bad date become dashes.
  expect(shown()).toContain('中风险0低风险0未命名操作法律—中待审批创建：—');
  stubService({ '*': refusal(403, '没有查看审批的权限') });
  await press('刷新');
  await see('审批事项加载失败：没有查看审批的权限');
  expect(shown()).not.toContain('暂无待审批事项');
});

test('requests arrive live, also after the panel has been left', async () => {
  await enter('legacy-erp-ai');
  const stop = startApprovalsLive();
  // A second user beside the one above: leaving the panel takes the count from 2 to 1, so the
  // socket stays open until stop.
  const leavePanel = watchApprovals();
  await vi.waitFor(() => expect(state().wsConnected).toBe(true), 15_000);
  leavePanel();
  const [workflow] = getSolution('legacy-erp-ai')!.workflows;
  await runSolutionWorkflow({
    solutionId: 'legacy-erp-ai',
    workflow: workflow!,
    query: '三月凭证',
  });
  await vi.waitFor(() => expect(state().items[0]?.reason).toContain('三月凭证'), 15_000);
  stop();
  expect(state().wsConnected).toBe(false);
});

test('without the socket the list is polled', async () => {
  await enter('law-firm');
  // Faked before the updates start, so that the 30-second interval is created on the fake clock.
  vi.useFakeTimers();
  // The first refresh fails for every list, which turns the socket off for this solution.
  stubService({ '*': refusal(503) });
  onTestFinished(startApprovalsLive());
  await vi.advanceTimersByTimeAsync(29_000);
  stubService({ '*': { items: [{ id: 'a', status: 'pending' }] } });
  // Reaches 30 seconds, when the first poll meets the new answer.
  await vi.advanceTimersByTimeAsync(1000);
  expect(state()).toMatchObject({ pendingCount: 1, wsConnected: false });
});

test('a socket that has died in silence doesn’t keep the list from being asked for', async () => {
  await enter('law-firm');
  // setTimeout stays real; only the polling and the date it compares are moved by hand.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  onTestFinished(startApprovalsLive());
  await vi.waitFor(() => expect(state().wsConnected).toBe(true), 15_000);
  const sent = stubService({ '*': { items: [{ id: 'a', status: 'pending' }] } });
  vi.advanceTimersByTime(90_000);
  expect(sent).toEqual([]);
  // Silence must exceed 120 seconds, so it is the poll at 150 that asks again.
  vi.advanceTimersByTime(60_000);
  await vi.waitFor(() => expect(state().items).toMatchObject([{ id: 'a' }]));
});

test('a slow list of the solution before never shows in the next', async () => {
  await enter('law-firm');
  const slow = deferred();
  stubService({ '*': slow.promise });
  // Left unawaited, so that the earlier solution's answer arrives after the newer list is in
  // place.
  const old = state().refresh();
  useSolutionStore.setState({ solutionId: 'tax-agency' });
  stubService({ '*': { items: [{ id: 'new' }] } });
  await state().refresh();
  slow.resolve({ items: [{ id: 'old' }] });
  await old;
  expect(state().items).toMatchObject([{ id: 'new' }]);
});

// The request is 30 minutes old, so 90 leaves exactly 60, the first value shown in hours, and 30
// leaves 0, already expired.
test.each([
  [30, '已过期'],
  [89, '59 分钟'],
  [90, '1 小时'],
  [30 + 25 * 60, '1 天'],
])('half an hour into %i minutes, %s is left', (minutes, left) => {
  const now = Date.parse('2026-03-15T08:30:00Z');
  expect(formatTimeLeft(minutesLeft('2026-03-15T08:00:00Z', minutes, now))).toBe(left);
});
