import { path, requestSucceeds } from '#page/service/requests/request.ts';
import { listCache } from '#page/Workspace/shared/list-cache.ts';

export interface AccountTask {
  id: string;
  title: string;
  /** A key of `TASK_STATUS_STYLES`. */
  status: string;
  /** A key of `TASK_PRIORITY_STYLES`. */
  priority: string;
  /** YYYY-MM-DD */
  dueDate?: string;
  note?: string;
  createdAt: string;
  completedAt?: string;
  /** "manual" when written here, else what produced the task. */
  source: string;
  solutionId: string;
}

const cache = listCache<AccountTask>('kiv_tasks_');
export const readCachedTasks = cache.read;
export const writeCachedTasks = cache.write;

const address = (id: string) => path`/api/v1/account/tasks/${id}`;

/** False when the service refused or could not be reached: the task is still there, and the user is to know. */
export async function deleteAccountTask(solutionId: string, id: string): Promise<boolean> {
  const deleted = await requestSucceeds(address(id), { method: 'DELETE' });
  if (deleted) cache.drop(solutionId, id);
  return deleted;
}

/** Changes the task on the service only. */
export const updateAccountTask = (id: string, changes: Partial<AccountTask>): Promise<boolean> =>
  requestSucceeds(address(id), { method: 'PUT', body: changes });
