import { act, type ReactNode } from 'react';
import { MemoryRouter } from 'react-router';
import { expect, test, vi } from 'vitest';
import type { DispatchResult } from '#bridge/automation/dispatch.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { followBackEnd, useDispatchStore } from './dispatch-store.ts';
import { DispatchDashboard } from './DispatchDashboard/DispatchDashboard.tsx';
import { DispatchPanel } from './DispatchPanel/DispatchPanel.tsx';

async function open(screen: ReactNode) {
  const { bridge, emit } = stubBridge({
    dispatch: {
      configure: () => ({ success: true, status: 'connecting' }),
      disconnect: () => ({ success: true }),
      listResults: () => [],
    },
  });
  followBackEnd();
  await signIn();
  await mount(<MemoryRouter>{screen}</MemoryRouter>);
  await settled();
  return { dispatch: vi.mocked(bridge.dispatch), emit };
}

const result = (more: Partial<DispatchResult>): DispatchResult => ({
  requestId: '0123456789',
  status: 'completed',
  summary: '',
  deliverables: [],
  tokenCost: 0,
  executedAt: '',
  ...more,
});

test('the panel says connected only once the socket is open, and shows results newest first', async () => {
  const { emit } = await open(<DispatchPanel />);
  await press('连接后端');
  expect(shown()).toContain('连接中…手机/PWA');
  await emit('dispatch:statusChange', { status: 'connected' });
  expect(shown()).toContain('已连接断开');
  await emit('dispatch:statusChange', { status: 'reconnecting' });
  expect(shown()).toContain('未连接连接后端');
  await emit('dispatch:statusChange', { status: 'reconnecting', polling: true });
  expect(shown()).toContain('轮询中断开');

  for (let at = 0; at < 50; at += 1)
    await emit('dispatch:resultReady', result({ requestId: `r${at}`, summary: `结果${at}` }));
  await emit('dispatch:resultReady', result({ status: 'failed', error: '额度已用完' }));
  expect(shown()).toContain('（共 50 条）执行失败额度已用完01234567结果49');
});

test('a task is sent as typed; a failing call, or typing on, keeps the text', async () => {
  const { dispatch } = await open(<DispatchPanel />);
  await type('提示词', '  ');
  await press('发送到 Zidever 执行');
  await type('提示词', ' 核对发票 ');
  await press('发送到 Zidever 执行');
  expect(dispatch.send.mock.calls).toEqual([[{ agentName: 'finance', prompt: ' 核对发票 ' }]]);
  expect(field('提示词').value).toBe(' 核对发票 ');

  const done = deferred<{ success: true; requestId: string }>();
  dispatch.send.mockReturnValue(done.promise);
  await press('发送到 Zidever 执行');
  expect(shown()).toContain('执行中…');
  await type('提示词', '下一件');
  await act(async () => done.resolve({ success: true, requestId: 'r' }));
  expect(field('提示词').value).toBe('下一件');
  await press('发送到 Zidever 执行');
  expect(field('提示词').value).toBe('');
});

test('an expert is chosen as the service knows it, or typed', async () => {
  const { dispatch } = await open(<DispatchPanel />);
  await type('目标 Agent', 'legal');
  await type('提示词', '审查');
  await type('Expert ID（可选）', 'dynamic_civil_lawyer');
  await press('发送到 Zidever 执行');
  await type('Expert ID（可选）', 'other…');
  await type('其他专家（填写 Expert ID）', 'ip_lawyer ');
  await press('发送到 Zidever 执行');
  // None of the next agent's.
  await type('目标 Agent', 'finance');
  await press('发送到 Zidever 执行');
  expect(dispatch.send.mock.calls.map(([{ expertId }]) => expertId)).toEqual([
    'dynamic_civil_lawyer',
    'ip_lawyer',
    undefined,
  ]);
});

test('a refused token is renewed and the link made again, but not without end', async () => {
  const { dispatch, emit } = await open(<DispatchPanel />);
  await press('连接后端');
  const first = useAuthStore.getState().token;
  await emit('dispatch:authError', { code: 4001, reason: '' });
  await eventually(() => expect(dispatch.configure).toHaveBeenCalledTimes(2));
  const { token } = useAuthStore.getState();
  expect(token).not.toBe(first);
  expect(dispatch.configure.mock.calls.map(([config]) => config.authToken)).toEqual([first, token]);

  await emit('dispatch:authError', { code: 4001, reason: '' });
  expect(shown()).toContain('连接错误连接后端后端中枢拒绝了登录凭证');
});

test('signing out ends the link, and the next user starts with nothing', async () => {
  const { dispatch, emit } = await open(<DispatchPanel />);
  await press('连接后端');
  await emit('dispatch:resultReady', result({ summary: '甲的机密' }));
  const late = deferred();
  stubService({ '*/dispatch/history/list': late.promise });
  const loading = useDispatchStore.getState().fetchDispatchHistory();
  await act(async () => useAuthStore.getState().logout());
  expect(dispatch.disconnect).toHaveBeenCalledWith(true);

  await act(() => signIn());
  late.resolve({ dispatches: [{ prompt: '甲的任务' }] });
  await loading;
  expect(useDispatchStore.getState()).toMatchObject({ results: [], dispatchHistory: [] });
  expect(dispatch.configure).toHaveBeenCalledOnce();
});

test('outside the desktop program there is no link', async () => {
  await open(<DispatchPanel />);
  globalThis.zideverBridge = undefined;
  await press('连接后端');
  expect(shown()).toContain('连接错误连接后端Dispatch 仅在桌面端可用');
});

test('the dashboard shows the hub, keeps it when a refresh fails, and bears odd answers', async () => {
  await open(<DispatchDashboard />);
  const before = shown();
  expect(before).toContain('在线设备0排队请求1历史总量3JWT 认证已启用');
  expect(before).toContain('重连策略: 1000ms 起步, ×2 退避, 最大 30000ms');
  expect(before).toContain('请求历史（最近 3 条）排队中法律手机网页');

  const sent = stubService({ '*': refusal(503) });
  await press('刷新');
  await settled();
  expect(sent.map(({ query }) => query)).toEqual([{}, { limit: '30' }]);
  expect(shown()).toBe(before);

  stubService({
    '*/status': {
      config: { ping_interval_s: null },
      zidever_details: [
        null,
        { device_name: '前台', last_pong_age_s: 60, agents: 7 },
        { device_name: 'Win-\u00e7\u008e\u008b' },
        { device_name: 'Mac-%E7%8E%8B' },
      ],
    },
    '*/list': { dispatches: [{ status: 'constructor', prompt: {}, token_cost: 'x' }] },
  });
  await press('刷新');
  await settled();
  expect(shown()).toContain('前台心跳延迟负载: 0心跳: 60s ago支持全部 Agent连接于 —');
  expect(shown()).toMatch(/Win-王.*Mac-王/);
  expect(shown()).toMatch(/Ping 间隔: —.*（最近 1 条）排队中———$/);
});
