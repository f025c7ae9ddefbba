/*
 * Drives the whole workspace through presses and store changes, with the bridge and the service
 * stubbed where a test needs it. Each test starts on a newly mounted screen for `law-firm`, with
 * local storage cleared and a service that refuses every request, and then replaces just the
 * answers it is about. The questions of a first visit are open at that point, which is why several
 * tests begin by pressing 跳过. Answers that must come late are held back with `deferred` and
 * released by hand.
 */
import { act } from 'react';
import { MemoryRouter } from 'react-router';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { UsageStats } from '#bridge/storage.ts';
import { openQuestions } from '#page/session/first-questions.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { whileUnderWay } from '#page/service/under-way.ts';
import '#page/solutions/index.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { useAdaptiveUIStore } from './shared/learning/adaptive-store.ts';
import { TAB_PANELS } from './tabs.ts';
import { WorkspaceNavStore } from './shared/navigation/nav-store.ts';
import { executeUndoable } from './shared/undo/undo-manager.ts';
import { openRequest } from './workflows/runs/store.ts';
import { Workspace } from './Workspace.tsx';

beforeEach(async () => {
  stubService({ '*': refusal(503) });
  // React logs an error that a panel throws, so the console is muted to keep expected failures out
  // of the test output.
  vi.spyOn(console, 'error').mockReturnValue();
  // Has to happen before the mount, so that the screen doesn't start from what an earlier test
  // left in storage.
  localStorage.clear();
  useSolutionStore.setState({ solutionId: 'law-firm', sidebarExpanded: true });
  await mount(
    <MemoryRouter>
      <Workspace />
    </MemoryRouter>,
  );
});
afterEach(() => {
  vi.restoreAllMocks();
});

test('the questions of a first visit are asked once, and what was answered is remembered', async () => {
  const upsertFact = vi.fn();
  stubBridge({ memory: { upsertFact } });
  expect(shown()).toContain('（1/3）');
  await press('5-20人');
  expect(shown()).toContain('（2/3）');
  // Skips all the questions that remain, not just the second. Nothing is open afterwards, yet only
  // the answered question was stored as a fact.
  await press('跳过');
  expect(shown()).not.toContain('快速了解你的业务');
  expect(openQuestions('law-firm')).toEqual([]);
  expect(upsertFact.mock.calls).toEqual([
    [expect.objectContaining({ key: '律所规模', value: '5-20人', solutionId: 'law-firm' })],
  ]);
});

test('a panel that breaks leaves the screen alone and can be tried again', async () => {
  let broken = true;
  // Kept for the last line of the test, which puts it back. The table is shared by the tests in
  // this file, and `restoreAllMocks` wouldn't undo a plain assignment.
  const { cases } = TAB_PANELS;
  TAB_PANELS.cases = () => {
    // One character more than the screen shows: of the 121, it keeps 120 and adds an ellipsis.
    if (broken) throw new Error('案'.repeat(121));
    return <p>三个案件</p>;
  };
  await press('跳过');
  await press('案件');
  expect(shown()).toContain(`cases加载失败${'案'.repeat(120)}…`);

  // The failure has to stay with its own tab: another one opens normally in between, without the
  // message.
  await press('合同');
  await eventually(() => expect(shown()).toContain('合同模板'));
  expect(shown()).not.toContain('加载失败');

  await press('案件');
  // Mended only after the tab has been opened again in its broken state, so that the retry button
  // is there to be pressed.
  broken = false;
  await press('重新加载cases');
  expect(shown()).toContain('三个案件');
  TAB_PANELS.cases = cases;
});

test('signing out in the middle of something asks first and names it', async () => {
  useAuthStore.setState({ token: 't', user: { name: '甲', email: 'a@example.com' } });
  // Stays pending until `resolve` below, so the work counts as under way during the first attempt
  // to sign out.
  const running = deferred();
  const done = whileUnderWay('工作流「月度记账报税」', running.promise);
  await press('跳过');
  await press('退出登录');
  await eventually(() => expect(shown()).toContain('工作流「月度记账报税」'));
  await press('继续工作');
  expect(useAuthStore.getState().token).toBe('t');
  running.resolve('');
  // The work has to be over before the second attempt, which must then sign out without asking.
  await done;
  await press('退出登录');
  expect(useAuthStore.getState().token).toBeNull();
});

test('a change can be taken back where it is named, and by keyboard', async () => {
  const names = new Set(['甲', '乙']);
  // Each removal goes through the undo manager, and `act` lets the screen catch up before the next
  // check.
  const remove = (name: string) =>
    act(async () =>
      executeUndoable({
        id: name,
        label: `删除品牌「${name}」`,
        timestamp: Date.now(),
        doFn: () => void names.delete(name),
        undoFn: () => void names.add(name),
      }),
    );
  await remove('甲');
  await remove('乙');
  expect(shown()).toContain('删除品牌「乙」');
  await press('撤销');
  expect(shown()).toContain('已撤销: 删除品牌「乙」');
  // Only the latest change has come back, so 甲 is still removed and one step is left for the
  // keyboard.
  expect(names).toEqual(new Set(['乙']));

  // A visit to another screen
  for (const solutionId of [null, 'law-firm'])
    await act(async () => useSolutionStore.setState({ solutionId }));
  // Leaving the solution and coming back must not lose the step that is left, so the undo button
  // has to be enabled.
  expect(document.querySelector('[aria-label="撤销"]:not([disabled])')).not.toBeNull();
  // Sent to `window`, not to an element, so the shortcut has to work without anything in focus.
  // Being cancelable, the event lets a handler's `preventDefault` take effect.
  const key = new KeyboardEvent('keydown', { key: 'z', ctrlKey: true, cancelable: true });
  await act(async () => window.dispatchEvent(key));
  expect(names).toEqual(new Set(['甲', '乙']));
});

test('what the service proposes for one solution never sorts the tabs of the next', async () => {
  // Released only once `law-firm` is open. The snapshot belongs to `smb-operations`, so its tab
  // order has to be dropped, and the order stays null.
  const late = deferred();
  stubService({ '*/config-snapshot/smb-operations': late.promise, '*': refusal(503) });
  const open = (solutionId: string) => act(async () => useSolutionStore.setState({ solutionId }));
  await open('smb-operations');
  await open('law-firm');
  const snapshot = { solution_id: 'smb-operations', version: 1, ui_hints: { tabOrder: ['costs'] } };
  await act(async () => late.resolve(snapshot));
  expect(useAdaptiveUIStore.getState().tabOrder).toBeNull();
});

test('what the service proposes counts at every entry, however late this machine’s own habits come', async () => {
  const late = deferred<Partial<UsageStats>>();
  const stored = { solution_id: 'smb-operations', version: 1, ui_hints: { tabOrder: ['costs'] } };
  const row = { ...stored, snapshot_json: JSON.stringify(stored), applied_at: '' };
  // The stored snapshot is there at once, while the usage counts are held back until the solution
  // is open. The habits therefore come last, and nine uses of `tools` still must not displace the
  // proposed `costs`.
  stubBridge({ db: { usage: { stats: () => late.promise }, snapshot: { latest: () => row } } });
  await act(async () => useSolutionStore.setState({ solutionId: 'smb-operations' }));
  await act(async () => late.resolve({ tabStats: [{ tab_id: 'tools', count: 9 }] }));
  await eventually(() => expect(useAdaptiveUIStore.getState().tabOrder).toEqual(['costs']));
});

test('the pattern rules are fetched anew for each solution', async () => {
  // The rule names `law-firm` although `smb-operations` is opened: the list is expected to reach
  // the bridge just as the service gave it, not filtered by solution.
  const patterns = [{ solutionId: 'law-firm', workflowId: 'due_diligence' }];
  const { bridge } = stubBridge();
  stubService({ '*/miner/patterns': { patterns }, '*': refusal(503) });
  await act(async () => useSolutionStore.setState({ solutionId: 'smb-operations' }));
  await eventually(() =>
    expect(bridge.pattern.registerSolutionPatterns).toHaveBeenCalledWith(patterns),
  );
});

test('the solution’s name leads back to its workflows, and no solution opens on another’s tab', async () => {
  const tab = () => WorkspaceNavStore.getState().activeTab;
  await press('跳过');
  const [workflow] = useSolutionStore.getState().currentSolution()!.workflows;
  // Begins a request on the first workflow, so that there is something to find again after the
  // visit to another tab.
  openRequest('law-firm', { workflow: workflow! }, '一半');
  await press('案件');
  await press('律所智能运营方案 — 返回业务流程');
  expect(tab()).toBe('workflows');
  // What was begun there is found again, and left by a second press.
  await eventually(() => expect(shown()).toContain('启动流程'));
  await press('律所智能运营方案 — 返回业务流程');
  expect(shown()).not.toContain('启动流程');
  await press('案件');
  await act(async () => useSolutionStore.getState().setSolution('clinic-respiratory'));
  expect(tab()).toBe('workflows');
  // A switch doesn't reset the tab in every case: `cases` gave way to `workflows` on entering the
  // clinic, whereas `approvals` survives the way back to the law firm.
  await act(async () => WorkspaceNavStore.getState().setActiveTab('approvals'));
  await act(async () => useSolutionStore.getState().setSolution('law-firm'));
  expect(tab()).toBe('approvals');
});

test('texts that a reload has left are named although nobody has opened their tabs since', async () => {
  const user = { name: '甲', email: 'a@kiv.example' };
  const { enter } = await import('./tools/forms.ts');
  useAuthStore.getState().setUser(user);
  // Typed through the modules loaded first, before the reload is imitated. What the end of the
  // test finds must have outlived them.
  enter('doc-gen', 'facts', '事'.repeat(100));
  // Later imports give fresh modules with their initial state, as after a reload, and only what
  // the browser stores carries over. The stores and the screen are therefore imported again below;
  // the ones from the top of the file still belong to the old set.
  vi.resetModules();
  // Code that asks the browser how the page was loaded is told it was a reload.
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue([
    { type: 'reload' } as unknown as PerformanceEntry,
  ]);
  const auth = await import('#page/service/sign-in/auth-store.ts');
  const solutions = await import('#page/session/solution-store.ts');
  await import('#page/solutions/index.ts');
  const screen = await import('./Workspace.tsx');
  auth.useAuthStore.getState().setUser(user);
  solutions.useSolutionStore.setState({ solutionId: 'law-firm' });
  await mount(
    <MemoryRouter>
      <screen.Workspace />
    </MemoryRouter>,
  );
  const unsent = await import('#page/session/unsent.ts');
  // The tab with the calculators hasn't been opened on the new screen, so the text has to be found
  // without its form being shown.
  await eventually(() => expect(unsent.unsentTexts()).toEqual(['计算工具中未使用的文字']));
});
