/*
 * Mounts the schedule page with its toasts over a stubbed bridge and service, works it by the
 * names of its buttons and fields, and reads the outcome from the shown text. `open` signs in and
 * mounts. A later `stubService` replaces the answers for the steps that follow, and the list it
 * returns fills up as requests are sent, so it can be read after the presses.
 */
import { act } from 'react';
import { MemoryRouter } from 'react-router';
import { expect, test } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { eventually, field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { deferred, refusal, stubService, type SentRequest } from '#page/testing/stub-service.ts';
import { ToastContainer } from '#page/ui/overlays/toasts/ToastContainer.tsx';
import { ScheduleManager } from './ScheduleManager.tsx';

const WEEKLY = '应收账款周报（演示）';
const DAILY = '每日业务简报（演示）';

/**
 * User and solution are set before the mount, so that the page's first load already finds them.
 * The stubbed scheduler is returned for tests that look at `notify`.
 */
async function open(solutionId: string | null = 'law-firm') {
  const { bridge } = stubBridge({ scheduler: { notify: () => ({ success: true }) } });
  await signIn();
  useSolutionStore.setState({ solutionId });
  await mount(
    <MemoryRouter>
      <ScheduleManager />
      <ToastContainer />
    </MemoryRouter>,
  );
  await settled();
  return bridge.scheduler;
}

/**
 * Lets the page settle after each press, because the next name may appear only once the one before
 * has been answered.
 */
async function pressAndWait(...names: string[]): Promise<void> {
  for (const name of names) {
    await press(name);
    await settled();
  }
}

/**
 * Found by its type, since the label varies: that of a pipeline carries the number of its steps.
 */
const submitButton = () => document.querySelector<HTMLButtonElement>('[type=submit]')!;
const posted = (sent: SentRequest[]) => sent.filter(({ method }) => method === 'POST');

test('a task is made, paused, run, read and deleted', async () => {
  // A 204 has no body, so the deletion has to succeed without any JSON to read.
  stubService({ 'DELETE *': new Response(null, { status: 204 }) });
  const { notify } = await open();
  // The switch is called `启用…` even while the task is active, so pressing it here pauses the task.
  await pressAndWait('从模板创建定时任务', '月度合规自查', `启用${WEEKLY}`);
  expect(shown()).toContain('每月 1, 15 号 09:00');
  expect(shown()).toContain(`${WEEKLY}已暂停`);

  await pressAndWait('立即执行');
  expect(shown()).toContain('6 次执行1 次自修复');
  // Running a task does not select it: the history still asks for a choice.
  expect(shown()).toContain('选择左侧任务查看执行历史');
  expect(notify).toHaveBeenCalledWith(expect.objectContaining({ title: '✅ 定时任务执行完成' }));

  await pressAndWait(WEEKLY);
  expect(shown()).toContain('累计费用: ¥1.04成功率: 83%平均 Token: 2325');
  expect(shown()).toContain('第 1 次: 缩小范围 → 只读取最近 30 天的记录');
  await pressAndWait('业务记忆');
  expect(shown()).toContain('待办事项（1 项待处理）');

  await pressAndWait('删除');
  expect(shown()).not.toContain(WEEKLY);
  // The deleted task was the open one, so its history has to go with it.
  expect(shown()).toContain('选择左侧任务查看执行历史');
});

test('the form waits for a timing that can run, and keeps all after a refusal', async () => {
  await open(null);
  await press('自定义高级定时任务');
  await type('名称 *', '月结');
  await type('专家 *', 'tax_consultant');
  await type('提示词 *', '核对');
  // Wednesday is pressed before Monday, yet `[0, 2]` is sent below: days count from Monday as 0
  // and go out in order.
  await pressAndWait('三', '一');
  const sent = stubService({ 'POST *': refusal(422, '没有这位专家') });
  // No month has a day 32, so the form can't be submitted at all until the field is emptied.
  await type('指定每月几号执行（可选，逗号分隔，如 1,15）', '32');
  expect(submitButton().disabled).toBe(true);
  await type('指定每月几号执行（可选，逗号分隔，如 1,15）', '');
  // An hour out of range works differently from a wrong day: the button can be pressed, but a
  // message appears and nothing is posted.
  await type('时', '99');
  await press('创建定时任务');
  expect(shown()).toContain('请填写 0 到 23 之间的数字');
  expect(posted(sent)).toEqual([]);
  await type('时', '8');

  // Going to another tab and back must lose neither the refusal nor what was typed.
  await pressAndWait('创建定时任务', '模板市场', '定时任务');
  expect(shown()).toContain('没有这位专家');
  expect(field('名称 *').value).toBe('月结');
  expect(posted(sent)).toMatchObject([
    { path: '/api/finance/scheduled-workflows/schedules', body: { weekdays: [0, 2] } },
  ]);

  // The kept form is sent again without retyping. Only success clears the old message and leaves
  // an empty form for the next task.
  stubService();
  await pressAndWait('创建定时任务');
  expect(shown()).toContain('周一/周三 08:00');
  expect(shown()).not.toContain('没有这位专家');
  await press('自定义高级定时任务');
  expect(field('名称 *').value).toBe('');
});

test('a task made without an answer to speak of is found in the list', async () => {
  await open();
  const all: object[] = [];
  // `ok` is not JSON, so the answer doesn't describe the new task: it can only come from loading
  // the list again.
  let answer: unknown = new Response('ok');
  stubService({
    'GET */schedules': () => ({ schedules: all }),
    'POST */schedules/from-preset': () => {
      // The task is stored before the answer goes out, so even the 504 leaves one behind: the
      // failure is then shown together with both `自查0` and `自查1`.
      all.push({ schedule_id: `s${all.length}`, name: `自查${all.length}` });
      return answer;
    },
  });
  await pressAndWait('从模板创建定时任务', '月度合规自查');
  expect(shown()).toMatch(/自查0/);
  expect(shown()).not.toMatch(/无法识别|失败/);
  answer = refusal(504);
  await pressAndWait('从模板创建定时任务', '月度合规自查');
  expect(shown()).toMatch(/创建失败.*自查0.*自查1/);
});

test('a run by hand is in the open history at once', async () => {
  await open();
  // The history is opened before the run, so the new entry must appear without the task being
  // chosen again.
  await pressAndWait(WEEKLY);
  const entries = () => document.querySelectorAll('[aria-label=执行记录] li').length;
  const before = entries();
  await pressAndWait('立即执行');
  await eventually(() => expect(entries()).toBe(before + 1));
});

test('a refused change leaves the task as it was, and its message outlasts the next load', async () => {
  const { notify } = await open();
  // Both changes are refused, so the task must still read `运行中`, and no execution may be
  // announced.
  stubService({
    'POST */pause': refusal(403, '没有权限'),
    'POST */trigger': refusal(402, '余额不足'),
  });
  await pressAndWait(`启用${WEEKLY}`);
  expect(shown()).toContain(`没有权限${WEEKLY}运行中`);
  await pressAndWait('立即执行');
  expect(shown()).toContain('余额不足');
  expect(notify).not.toHaveBeenCalled();
});

// A failure is `critical` and shows its error, or a stock text when there is none. A body of 200
// characters passes whole, while 250 are cut to 197 and three dots, which makes 200 again.
test.each([
  [{ status: 'pending' }, '定时任务已加入队列', '已加入队列', 'normal'],
  [{ status: 'awaiting_user' }, '定时任务等待补充信息', '等待补充信息', 'normal'],
  [{ status: 'failed' }, '❌ 定时任务执行失败', '执行结束', 'critical'],
  [
    { status: 'failed', error: '错'.repeat(200) },
    '❌ 定时任务执行失败',
    '错'.repeat(200),
    'critical',
  ],
  [
    { status: 'self_healed', result_summary: '好'.repeat(250) },
    '✅ 定时任务执行完成',
    `${'好'.repeat(197)}...`,
    'normal',
  ],
])('an execution is announced as what it is (%#)', async (execution, title, body, urgency) => {
  const { notify } = await open();
  stubService({ 'POST */trigger': { execution } });
  await pressAndWait('立即执行');
  expect(notify).toHaveBeenCalledWith(expect.objectContaining({ title, body, urgency }));
});

test('a late history does not appear under another task', async () => {
  await open();
  // Holds back the first task's history until the second task is open. If the late answer were
  // still taken, its entry would replace `暂无执行记录`.
  const late = deferred();
  const sent = stubService({ '*/history': late.promise });
  await press(WEEKLY);
  // The request must be out before the stub is replaced, or the new stub would answer it.
  await eventually(() => expect(sent).not.toEqual([]));
  stubService();
  await pressAndWait(DAILY);
  late.resolve({ executions: [{ result_summary: '别的任务' }] });
  await settled();
  expect(shown()).toContain('暂无执行记录');
});

test('a pipeline is built, reordered by keyboard, kept after a refusal, and run', async () => {
  await open();
  await pressAndWait('Pipeline 编排', '删除', '可视化编排', '+ 添加步骤', '+ 添加步骤');
  expect(submitButton().disabled).toBe(true);
  // The spaces around the name are there to be trimmed: `入职` is what gets posted.
  await type('名称 *', ' 入职 ');
  await type('第 2 步的专家', 'hr/hr_consultant');
  await type('第 2 步失败时', 'retry');
  // The key event is dispatched by hand, so `act` is needed for React to apply the move before the
  // next step. The second step becomes the first.
  await act(async () => {
    const handle = document.querySelector('[aria-label="移动第 2 步"]');
    handle?.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp', bubbles: true }));
  });

  stubService({ 'POST *': refusal(503, '服务繁忙') });
  await pressAndWait('创建 Pipeline (2 步)');
  expect(shown()).toContain('服务繁忙');
  const sent = stubService();
  await pressAndWait('创建 Pipeline (2 步)');
  // The moved step takes all its settings along, `inject_prev_result: true` included, and only
  // `order` is numbered anew. The typed `hr/hr_consultant` is split at the slash into agent and
  // expert.
  expect(posted(sent)[0]?.body).toEqual({
    name: '入职',
    description: '',
    steps: [
      {
        order: 1,
        agent_name: 'hr',
        expert_id: 'hr_consultant',
        prompt: '',
        inject_prev_result: true,
        failure_policy: 'retry',
      },
      {
        order: 2,
        agent_name: 'finance',
        expert_id: 'tax_consultant',
        prompt: '',
        inject_prev_result: false,
        failure_policy: 'abort',
      },
    ],
  });

  await pressAndWait('入职', '执行 Pipeline');
  expect(shown()).toContain('累计 1 次成功率 100%');
  expect(shown()).toContain('Token: 3400费用: ¥0.24耗时: 12s');
  // The step that takes over a result now stands first, where there is no earlier result, so the
  // hint is left out.
  expect(shown()).not.toContain('接收上一步结果');
});

test('an installed template joins its list; a refused one says so', async () => {
  await open();
  await pressAndWait('模板市场', 'Pipeline');
  expect(shown()).not.toContain('纳税申报提醒');
  stubService({ 'POST *': refusal(403, '模板已下架') });
  await pressAndWait('安装');
  expect(shown()).toContain('模板已下架');
  const sent = stubService();
  await pressAndWait('安装', '模板市场', 'Pipeline 编排');
  expect(shown()).toContain('流失客户挽回');
  // Counted from the last stub on: installing and then opening the market again may load it only
  // once between them.
  expect(sent.filter(({ path }) => path.endsWith('/market'))).toHaveLength(1);
});

test('answers full of holes and wrong types are shown without a trace of them', async () => {
  // The same entries serve as schedules, pipelines, snapshots and pending actions. `constructor`
  // would find an inherited member in a careless table lookup, weekday 9 doesn't exist, and `x` is
  // no date.
  const odd = [
    null,
    {
      schedule_id: 1,
      pipeline_id: 1,
      status: 'constructor',
      name: {},
      weekdays: [9],
      steps: [{}],
      heal_chain: [{}],
      completed_at: 'x',
      total_runs: 'many',
    },
  ];
  stubService({
    '*/state': {
      accumulated_context: { a: null, due: '2025-13-45', b: [] },
      snapshots: odd,
      pending_actions: odd,
    },
    '*/scheduled-workflows/*': odd,
  });
  await open();
  expect(shown()).toContain('异常');
  for (const name of [
    '未命名任务',
    '业务记忆',
    '立即执行',
    'Pipeline 编排',
    '未命名 Pipeline',
    '模板市场',
  ]) {
    await pressAndWait(name);
    // Checked after each press, since each view formats other fields, and a hole turned into text
    // would show up as one of these words.
    expect(shown()).not.toMatch(/undefined|null|NaN|\[object|Invalid/);
  }
});
