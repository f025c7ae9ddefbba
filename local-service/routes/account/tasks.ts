import { hoursAgo } from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { solutionRecords } from './solution-records.ts';

interface Task {
  status: string;
  priority: string;
  /**
   * A day without a time in the examples; null when none was sent.
   */
  dueDate: string | null;
  note: string;
  /**
   * Set exactly while the status is `done`.
   */
  completedAt: string | null;
}

/**
 * `daysLeft` counts from today, and a negative number is overdue: -2 becomes `hoursAgo(48)`, a day
 * before yesterday, and 14 a day two weeks ahead. Only the first ten characters, the date, are
 * kept.
 */
const examples: [title: string, status: string, priority: string, daysLeft: number][] = [
  ['回复客户昨天的咨询', 'doing', 'high', 2],
  ['请客户补交缺少的资料', 'todo', 'medium', -2],
  ['整理本季度的客户回访记录', 'todo', 'low', 14],
  ['寄出服务合同', 'done', 'medium', -1],
];

const tasks = solutionRecords<Task>('account-tasks', '任务不存在', () =>
  examples.map(([title, status, priority, daysLeft]) => ({
    title,
    status,
    priority,
    dueDate: hoursAgo(-24 * daysLeft).slice(0, 10),
    note: '演示数据',
    createdAt: hoursAgo(120),
    completedAt: status === 'done' ? hoursAgo(30) : null,
  })),
);

export const accountTaskRoutes = routes({
  'GET /api/v1/account/tasks': (request) => ({ tasks: tasks.list(request) }),
  'POST /api/v1/account/tasks': (request) =>
    tasks.add(request, {
      status: 'todo',
      priority: textOf(request.body.priority) || 'medium',
      dueDate: textOf(request.body.due_date) || null,
      note: textOf(request.body.note),
      completedAt: null,
    }),
  'PUT /api/v1/account/tasks/{id}': (request) => {
    const task = tasks.records(request).get(request.path.id);
    const status = textOf(request.body.status);
    // `textOf` turns a missing status into an empty text, which is refused here too, before the
    // task is touched.
    if (!['todo', 'doing', 'done'].includes(status)) throw new HttpError(422, '任务状态无效');
    return Object.assign(task, {
      status,
      completedAt: status === 'done' ? new Date().toISOString() : null,
    });
  },
  'DELETE /api/v1/account/tasks/{id}': (request) => tasks.records(request).remove(request.path.id),
});
