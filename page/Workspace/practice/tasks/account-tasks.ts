/*
 * Defines the account's tasks and ties them to the service through one offlineList, whose
 * functions are exported under task names. Reads go through the accountTask schema, and new tasks
 * are built here with a local id before the list takes them. Status changes have two halves,
 * withStatus for the local copy and updateAccountTask for the service, which setTaskStatus and
 * catchUp each combine.
 */
import { path, requestChange, requestJson, requestOk } from '#page/service/requests/request.ts';
import { list, optional, record, text } from '#page/service/requests/schema.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import type { ListItem } from '#page/Workspace/shared/offline-list/list-cache.ts';
import { offlineList } from '#page/Workspace/shared/offline-list/offline-list.ts';

export interface AccountTask extends ListItem {
  title: string;
  /** A key of `TASK_STATUS_STYLES`. */
  status: string;
  /** A key of `TASK_PRIORITY_STYLES`. */
  priority: string;
  /** YYYY-MM-DD */
  dueDate?: string | undefined;
  note?: string | undefined;
  createdAt: string;
  completedAt?: string | undefined;
  /** "manual" when written here, else what produced the task. */
  source: string;
  solutionId: string;
}

/**
 * What the form supplies. Id, status, creation time, source and solution are filled in by
 * createAccountTask.
 */
export type NewTask = Pick<AccountTask, 'title' | 'priority' | 'dueDate' | 'note' | 'form'>;

const TASKS = '/api/v1/account/tasks';

const accountTask = record({
  id: text,
  title: text,
  status: text,
  priority: text,
  dueDate: optional(text),
  note: optional(text),
  createdAt: text,
  completedAt: optional(text),
  source: text,
  solutionId: text,
});

/** Changes the task on the service only. */
const updateAccountTask = (id: string, changes: Partial<AccountTask>): Promise<void> =>
  requestOk(TASKS + path`/${id}`, { method: 'PUT', body: changes });

/**
 * Returns a copy and keeps completedAt in step with the status: moving to 'done' stamps the
 * current time, and moving to anything else clears it.
 */
export const withStatus = (task: AccountTask, status: string): AccountTask => ({
  ...task,
  status,
  completedAt: status === 'done' ? new Date().toISOString() : undefined,
});

const tasks = offlineList<AccountTask>({
  cachePrefix: 'kiv_tasks_',
  // Asks for at most 300 tasks of the one solution. Query and body names are snake_case where the
  // service wants them so, unlike the fields read back.
  list: (solution_id, signal) =>
    requestJson(TASKS, list(accountTask, 'tasks'), {
      query: { solution_id, limit: 300 },
      signal,
    }),
  // The body carries no status, so a task already moved on locally needs catchUp to pass that on
  // afterwards.
  post: ({ title, priority, dueDate, note, solutionId }) =>
    requestChange(TASKS, accountTask, {
      body: {
        title,
        priority,
        due_date: dueDate ?? null,
        note: note ?? '',
        solution_id: solutionId,
      },
      refused: '任务未能创建',
    }),
  delete: (id) => requestOk(TASKS + path`/${id}`, { method: 'DELETE' }),
  // Decides whether a saved task is the one posted from here, by content, as the local id is not
  // in the posted body. Just the first ten characters of the saved date count, so
  // '2025-03-01T00:00:00Z' matches '2025-03-01'; a missing note equals an empty one.
  isPostOf: (saved, task) =>
    // Last month's finished task of the same name is another one.
    (saved.status !== 'done' || task.status === 'done') &&
    saved.title === task.title &&
    saved.priority === task.priority &&
    saved.dueDate?.slice(0, 10) === task.dueDate &&
    (saved.note ?? '').trim() === (task.note ?? '').trim(),
  async catchUp(saved, { status }) {
    if (status === 'todo' || status === saved.status) return saved;
    await updateAccountTask(saved.id, { status });
    return withStatus(saved, status);
  },
});

export const useAccountTasks = tasks.useItems;
export const loadAccountTasks = tasks.load;
export const releaseAccountTasks = tasks.release;
export const deleteAccountTask = tasks.remove;

export const createAccountTask = (solutionId: string, written: NewTask) =>
  tasks.add(solutionId, {
    ...written,
    id: makeLocalId('task_'),
    status: 'todo',
    createdAt: new Date().toISOString(),
    source: 'manual',
    solutionId,
  });

/** Throws when the service did not take it: the task is then as it was. */
export const setTaskStatus = (solutionId: string, id: string, status: string) =>
  tasks.change(
    solutionId,
    id,
    (task) => withStatus(task, status),
    (serviceId) => updateAccountTask(serviceId, { status }),
  );
