// @module-tag linux
import { afterEach, expect, test, vi } from 'vitest';
import type { RpaWorkflowResult } from '#bridge/automation/rpa.ts';
import { readyRpa } from './testing/start.ts';

/**
 * Hoisted because `vi.mock` is moved above the imports and its factory could not reach an ordinary
 * constant.
 */
const pauses = vi.hoisted((): number[] => []);
vi.mock('../../support/timers.ts', async (original) => ({
  ...(await original<object>()),
  pause: async (ms: number) => {
    // The watch on the front window.
    if (ms === 100) return new Promise(() => {});
    // Recorded instead of waited for. Only the clock moves on, so code that reads `Date.now()`
    // sees the time as passed.
    pauses.push(ms);
    return void vi.setSystemTime(Date.now() + ms);
  },
}));
afterEach(() => {
  // Emptied in place, since the mock holds on to this same array.
  pauses.length = 0;
  vi.useRealTimers();
});

/**
 * x doubles as the number of the step, which `clicked` reads back from the recorded calls.
 */
const click = (x: number, more = {}) => ({ type: 'click', x, y: 1, ...more });

async function start() {
  const rpa = await readyRpa();
  const usual = {
    name: '审单',
    description: '审核今日订单',
    confirmEachStep: false,
    timeoutSeconds: 600,
    retryCount: 0,
  };
  return {
    ...rpa,
    // The given fields come last and override the usual ones.
    run: (workflow: object) => rpa.call<RpaWorkflowResult>('workflow', { ...usual, ...workflow }),
    clicked: () => rpa.calls().map(([, x]) => x),
  };
}

test('every workflow asks first, and three may start in a minute', async () => {
  const { run, clicked, desktop } = await start();
  const nulls = { target: null, text: null, interval: null, savePath: null, waitSeconds: null };
  const steps = [click(1, nulls), click(2, { interval: 50 })];
  // Uses up the yes queued by `readyRpa`; the next run finds no press and counts as declined.
  expect(await run({ steps })).toMatchObject({ success: true, completedSteps: 2 });
  expect(await run({ steps })).toMatchObject({ error: '用户取消', totalSteps: 2, results: [] });
  expect(await run({ steps, retryCount: -1 })).toMatchObject({
    error: '工作流格式不正确：retryCount',
  });
  // The declined and the malformed workflow counted as starts too, which makes this the fourth.
  expect(await run({ steps })).toMatchObject({ error: '工作流频率超限', totalSteps: 0 });
  expect([clicked(), pauses, desktop.recorded.messages.length]).toEqual([[1, 2], [50], 2]);
});

test('a failed attempt is repeated from the first step', async () => {
  const { run, clicked, window } = await start();
  // A hotkey without keys fails at step 2, so step 3 is never reached. Two retries make three
  // attempts, and `results` holds those of the last one only.
  expect(
    await run({ steps: [click(1), { type: 'hotkey' }, click(3)], retryCount: 2 }),
  ).toMatchObject({
    success: false,
    error: '未指定热键',
    completedSteps: 1,
    totalSteps: 3,
    results: [{ success: true }, { success: false }],
  });
  // One pause of 2000 ms before each of the two retries, and none after the last failure.
  expect([clicked(), pauses]).toEqual([
    [1, 1, 1],
    [2000, 2000],
  ]);
  expect(window.sent('rpa:stepCompleted')).toMatchObject(
    [1, 1, 1].map((step) => ({ step, total: 3 })),
  );
  expect(window.sent('rpa:retrying')).toEqual(
    [1, 2].map((attempt) => ({ attempt, maxRetries: 2 })),
  );
});

test('the user runs, skips or cancels each step; a cancel is not retried', async () => {
  const { run, clicked, desktop, window } = await start();
  // The queued yes starts the workflow, 1 skips the first step and 0 runs the second. No press is
  // left for the third, which cancels.
  desktop.presses.push(1, 0);
  const steps = [click(1, { interval: 50 }), click(2, { target: '审核', text: '今日' }), click(3)];
  expect(await run({ steps, confirmEachStep: true, retryCount: 5 })).toMatchObject({
    success: false,
    error: '用户取消',
    completedSteps: 2,
    results: [{ success: true, error: '已跳过' }, { success: true }, { success: false }],
  });
  expect(desktop.recorded.messages[2]).toMatchObject({
    title: 'RPA Step 2/3',
    message: '下一步: click → 审核 (今日)',
  });
  // A skipped step does not wait out its interval of 50, although it counts as completed. No pause
  // of 2000 shows that the cancel led to no retry.
  expect([clicked(), pauses, window.events.length]).toEqual([[2], [], 1]);
});

test('a confirmed step goes to the window from before the question, or fails', async () => {
  const { run, calls, desktop } = await start();
  const { platform, others } = desktop;
  const erp = others.foreground;
  // Takes the front as a real box would. The search finds index 1 in the question about the
  // workflow and index 0 in the one about the step.
  vi.spyOn(platform.dialogs, 'message').mockImplementation(async ({ buttons = [] }) => {
    others.foreground = { app: 'msedge', title: 'Kiv Zidever', pid: 9 };
    return buttons.findIndex((button) => button.endsWith('执行'));
  });
  const workflow = { steps: [{ type: 'hotkey', keys: ['enter'] }], confirmEachStep: true };
  expect(await run(workflow)).toMatchObject({ success: true });
  expect(others.foreground).toBe(erp);

  // Now the earlier window cannot be brought back, so the step has to fail without pressing
  // anything.
  vi.spyOn(platform, 'noteForeground').mockReturnValue(async () => false);
  expect(await run(workflow)).toMatchObject({ error: '无法回到确认前的窗口，已停止操作' });
  // The one call is from the first run.
  expect(calls()).toHaveLength(1);
});

test('once the time is up, no step starts', async () => {
  const { run, clicked } = await start();
  // The interval of 601 seconds outlasts the 600 allowed. The mocked pause puts the clock past the
  // limit at once.
  expect(
    await run({ steps: [click(1, { interval: 601_000 }), click(2)], retryCount: 1 }),
  ).toMatchObject({
    error: '工作流超时',
    completedSteps: 0,
    results: [{ success: false, error: '工作流超时' }],
  });
  // Neither the second step nor the retry clicks any more.
  expect(clicked()).toEqual([1]);
});

test('quitting ends the running step and the workflow', async () => {
  const { run, clicked, fail } = await start();
  fail('slow');
  const running = run({ steps: [click(1), click(2)], retryCount: 3 });
  // Waits until the first click has reached the library, so that a running step is what gets
  // stopped.
  await vi.waitUntil(() => clicked().length === 1, 20_000);
  (await import('./channels.ts')).stopRpa();
  expect(await running).toMatchObject({ success: false, completedSteps: 0 });
  // No pause was recorded, so none of the three retries was begun after the stop.
  expect([clicked(), pauses]).toEqual([[1], []]);
});
