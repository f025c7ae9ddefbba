/*
 * Joins the stored tasks with status changes still under way, and gives the handlers that move a
 * task on or delete it. cycle puts a changed copy over the stored task, then sends it.
 */
import { useState } from 'react';
import { toastFailure, useMutation } from '#page/service/queries/query.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { listKey } from '../../shared/offline-list/offline-list.ts';
import {
  deleteAccountTask,
  setTaskStatus,
  useAccountTasks,
  withStatus,
  type AccountTask,
} from './account-tasks.ts';

const NEXT_STATUS = { todo: 'doing', doing: 'done' };

/** A solution's tasks and what can be done to them. */
export function useTasks(solutionId: string) {
  const held = useAccountTasks(solutionId);
  // A new status shows at once, and goes away again when the service doesn't take it.
  const [changed, setChanged] = useState<AccountTask[]>([]);

  // The noun is part of the key, so it must match the one this list is shown under in
  // OfflineListView.
  const reloadsInDoubt = [listKey('任务', solutionId)];
  const change = useMutation({
    reloadsInDoubt,
    mutationFn: ({ id, status }: AccountTask) => setTaskStatus(solutionId, id, status),
    onError: (error, { title }) => toastFailure(error, `「${title}」的状态未能更新`),
    // Removes by identity, not id: after two quick clicks, the first one settling drops its
    // 'doing' copy and leaves the later 'done' one.
    onSettled: (_result, _error, task) => setChanged((all) => all.filter((one) => one !== task)),
  });
  const remove = useMutation({
    reloadsInDoubt,
    mutationFn: ({ id }: AccountTask) => deleteAccountTask(solutionId, id),
    onError: (error, { title }) => toastFailure(error, `「${title}」未能删除`),
  });

  function cycle(task: AccountTask) {
    const next = withStatus(task, lookUp(NEXT_STATUS, task.status) ?? 'todo');
    // Newest goes first because the lookup below takes the first match for an id.
    setChanged((all) => [next, ...all]);
    change.mutate(next);
  }

  const tasks = held.map((task) => changed.find(({ id }) => id === task.id) ?? task);
  return { tasks, cycle, remove: remove.mutate };
}
