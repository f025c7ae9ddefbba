import { Cron } from 'croner';
import type { Service } from '#local-service/core/service.ts';
import { execute } from './executions.ts';
import type { Task } from './records.ts';
import { allTasks } from './tasks.ts';

const MINUTE = 60_000;

/** On which days, where the task names none: the fields after minute and hour. */
const DAYS: Record<string, string> = {
  daily: '* * *',
  weekdays: '* * 1-5',
  weekly: '* * 1',
  biweekly: '1,15 * *',
  monthly: '1 * *',
  quarterly: '1 1,4,7,10 *',
};

function patternOf(task: Task): string {
  const { frequency = 'daily', weekdays = [], monthdays = [] } = task;
  const time = `${task.preferred_minute} ${task.preferred_hour}`;
  if (frequency === 'custom' && task.cron_expr) return task.cron_expr;
  // With tasks a week begins on Monday, with cron on Sunday.
  if (weekdays.length > 0) return `${time} * * ${weekdays.map((day) => (day + 1) % 7).join()}`;
  if (monthdays.length > 0) return `${time} ${monthdays.join()} * *`;
  if (frequency === 'hourly') return `${task.preferred_minute} * * * *`;
  return `${time} ${DAYS[frequency] ?? DAYS['daily']}`;
}

/** Whether its time came after `since`, and not later than `now`. */
export function isDue(task: Task, since: Date, now: Date): boolean {
  if (task.status !== 'active') return false;
  try {
    const next = new Cron(patternOf(task)).nextRun(since);
    return next !== null && next <= now;
  } catch {
    // No timing that ever comes.
    return false;
  }
}

/** Runs every account's recurring tasks when their time comes. Answers what ends it. */
export function startClock(service: Service): () => void {
  let last = new Date();
  let timer: NodeJS.Timeout;

  function tick(): void {
    const now = new Date();
    // After the machine has slept, what it missed runs once.
    const due = allTasks(service).filter((task) => isDue(task, last, now));
    last = now;
    for (const task of due) execute(task, 'schedule');
    if (due.length > 0) service.store.save();
    wait();
  }
  function wait(): void {
    timer = setTimeout(tick, MINUTE - (Date.now() % MINUTE)).unref();
  }
  wait();
  return () => clearTimeout(timer);
}
