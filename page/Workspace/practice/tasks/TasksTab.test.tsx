/*
 * Runs the task list against a stubbed service: the whole life of one task, then sorting, filters
 * and dates, then refusals. Both sides are checked, the rows on the page and the requests recorded
 * by the stub.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';

const LIST = 'GET /api/v1/account/tasks';
const open = () => openPanel('tasks', 'capital-markets');
/**
 * Covers the lists whose label ends in 任务, each row as its text without spaces between the parts.
 */
const rows = () =>
  [...document.querySelectorAll('ul[aria-label$=任务] li')].map((row) => row.textContent);
/**
 * The id is also the title, so a row can be recognised by it.
 */
const task = (id: string, more = {}) => ({
  id,
  title: id,
  status: 'todo',
  priority: 'low',
  ...more,
});

test('a task is created, goes through its states and is deleted', async () => {
  const sent = stubService({ [LIST]: {} });
  await open();
  // Empties the same array the stub writes to, dropping the requests made while opening.
  sent.length = 0;
  expect(shown()).toContain('还没有任务');
  await press('新建任务');
  // Blanks are no title, so this first attempt must send nothing; the single POST below proves it.
  await type('标题', '  ');
  await press('创建');
  await type('标题', ' 报税 ');
  await press('创建');
  await settled();
  expect(sent.filter(({ method }) => method === 'POST').map(({ body }) => body)).toEqual([
    { title: '报税', priority: 'medium', due_date: null, note: '', solution_id: 'capital-markets' },
  ]);

  // The second press follows without waiting for the first answer, and both changes must still be
  // sent in order.
  await press('切换到下一状态');
  await press('切换到下一状态');
  await settled();
  expect(shown()).toMatch(/待办0进行中0已完成1.*当前筛选条件下没有任务/);
  // Finished tasks are folded away until this heading is pressed.
  await press('▸已完成 (1)');
  expect(rows()[0]).toMatch(/报税已完成普通\d+月\d+日/);
  await press('切换到下一状态');
  await settled();
  expect(rows()).toEqual(['报税待办普通']);
  expect(sent.filter(({ method }) => method === 'PUT').map(({ body }) => body)).toEqual(
    ['doing', 'done', 'todo'].map((status) => ({ status })),
  );
  await press('删除');
  await settled();
  expect(shown()).toContain('还没有任务');
});

test('tasks are sorted, filtered and counted, and overdue only after their day', async () => {
  // Months count from 0, so this is 15 March, half an hour before midnight: a task due that day is
  // still in time.
  vi.setSystemTime(new Date(2026, 2, 15, 23, 30));
  onTestFinished(() => void vi.useRealTimers());
  const tasks = [
    task('今天', { dueDate: '2026-03-15' }),
    task('昨天', { dueDate: '2026-03-14', status: 'doing' }),
    task('服务', { status: 'in_progress', priority: 'high' }),
    task('来件', { status: 'pending', priority: 'high' }),
    { id: 'x', title: null, status: 'constructor', priority: [], dueDate: '下周' },
    ...Array.from({ length: 21 }, (_, i) =>
      task(`${i}`, { status: 'done', dueDate: '2026-01-01' }),
    ),
  ];
  stubService({ [LIST]: { tasks } });
  await open();
  expect(shown()).toContain('待办1进行中1已完成21');
  // Urgent comes first, then ordinary, then low, with equals in the order given here. The row
  // without a usable title, status or priority falls back to 未命名任务, 待办 and 普通.
  expect(rows()).toEqual([
    '服务进行中紧急',
    '来件待处理紧急',
    '未命名任务待办普通下周',
    '今天待办低3月15日',
    '昨天进行中低3月14日',
  ]);
  await press('▸已完成 (21)');
  const overdue = [...document.querySelectorAll('[aria-label=已逾期]')];
  // The finished tasks were due on 1 January and are unfolded by now, yet none of them is marked.
  expect(overdue.map((sign) => sign.parentElement?.textContent)).toEqual(['3月14日']);
  await press('进行中');
  // One open row is left, and of the 21 finished tasks 20 are listed.
  expect(rows()).toHaveLength(1 + 20);
});

test('what the service does not take never looks done', async () => {
  // Held back so that the row can be seen before the service has answered.
  const answer = deferred();
  stubService({
    [LIST]: { tasks: [task('甲')] },
    'PUT *': answer.promise,
    'DELETE *': noConnection,
    'POST */tasks': refusal(403, '套餐已到期'),
  });
  await open();
  await press('切换到下一状态');
  expect(rows(), 'at once').toEqual(['甲进行中低']);
  // The refusal must take the row back to its earlier status.
  answer.resolve(refusal(403));
  await eventually(() => expect(rows()).toEqual(['甲待办低']));

  await press('删除');
  await press('新建任务');
  await type('标题', '乙');
  await press('创建');
  await settled();
  expect(rows()).toEqual(['甲待办低']);
  // The form stays open with its text, so the user can try again.
  expect(field('标题').value).toBe('乙');
  for (const said of [
    '「甲」的状态未能更新：请求失败 (403)，当前账号没有权限，请联系管理员',
    '「甲」未能删除：网络连接失败',
    '套餐已到期',
  ])
    expect(shown()).toContain(said);
});
