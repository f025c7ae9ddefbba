import { Cron } from 'croner';
import type { Trigger } from './trigger.ts';

/** Whatever the machine's own zone. */
const IN_SHANGHAI = { timezone: 'Asia/Shanghai' };

/** Timers stand still while the machine sleeps and can't be set for months, so the clock is asked this often. */
const CLOCK_CHECK_MS = 30_000;

/** Not valid either: one that never comes due, such as the 30th of February, or does so several times a minute. */
export function isValidCron(expr: unknown): expr is string {
  // With a colon the library would take it for a date.
  if (typeof expr !== 'string' || expr.includes(':')) return false;
  try {
    const runs = new Cron(expr, IN_SHANGHAI).nextRuns(3);
    return runs.length > 0 && new Set(runs.map((run) => run.getUTCSeconds())).size === 1;
  } catch {
    return false;
  }
}

/** Whether it came due after `since`, say while the program was closed. */
export function wasDue(expr: string | undefined, since: number): boolean {
  const due = isValidCron(expr) && new Cron(expr, IN_SHANGHAI).nextRun(new Date(since));
  return Boolean(due && due.getTime() < Date.now());
}

export function startCronJob(expr: string | undefined, run: () => void): Trigger {
  if (!isValidCron(expr)) throw new Error(`无效 cron 表达式: ${expr ?? ''}`);
  const task = new Cron(expr, IN_SHANGHAI, () => run());
  return { stop: () => task.stop() };
}

/** Runs once when the clock shows `dueAt`; at once when it is past that. */
export function startOnceTimer(dueAt: number, run: () => void): Trigger {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const check = (): void => {
    const left = dueAt - Date.now();
    if (left > 0) timer = setTimeout(check, Math.min(left, CLOCK_CHECK_MS));
    else run();
  };
  check();
  return { stop: () => clearTimeout(timer) };
}
