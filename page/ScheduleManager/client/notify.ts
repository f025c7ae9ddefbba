/*
 * Turns the outcome of a task's run into a system notification. The status picks the title, the
 * urgency and a fallback text, and the notification leads to the schedules page when clicked.
 */
import { askBackEnd } from '#page/service/bridge.ts';
import { lookUp, shorten } from '#page/ui/format/index.ts';
import { isSuccessful, type ScheduleExecution } from './records.ts';

/**
 * Counted with the ellipsis: a longer text keeps 197 characters, and the mark takes the other 3.
 */
const LONGEST_BODY = 200;

/** These have neither succeeded nor failed yet. */
const UNFINISHED = {
  pending: { title: '定时任务已加入队列', otherwise: '已加入队列', urgency: 'normal' },
  awaiting_user: { title: '定时任务等待补充信息', otherwise: '等待补充信息', urgency: 'normal' },
} as const;
const SUCCEEDED = {
  title: '✅ 定时任务执行完成',
  otherwise: '执行结束',
  urgency: 'normal',
} as const;
const FAILED = {
  title: '❌ 定时任务执行失败',
  otherwise: '执行结束',
  urgency: 'critical',
} as const;

/** A system notification: a run takes long, and the user may have turned to something else. */
export function notifySchedulerResult(execution: ScheduleExecution): void {
  // The unfinished states are looked up first, because `isSuccessful` is false for them and they
  // would be announced as failures. Any status unknown to both checks counts as failed.
  const { title, otherwise, urgency } =
    lookUp<(typeof UNFINISHED)[keyof typeof UNFINISHED]>(UNFINISHED, execution.status) ??
    (isSuccessful(execution) ? SUCCEEDED : FAILED);
  // `||` rather than `??`, so that an empty summary gives way to the error, and an empty error to
  // the fallback text.
  const body = execution.result_summary || execution.error || otherwise;
  void askBackEnd(({ scheduler }) =>
    scheduler.notify({
      title,
      body: shorten(body, LONGEST_BODY, { kept: LONGEST_BODY - 3, mark: '...' }),
      urgency,
      alsoToast: true,
      onClick: { type: 'navigate', target: '/schedules' },
    }),
  );
}
