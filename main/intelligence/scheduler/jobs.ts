/*
 * Holds the live jobs in one map, starts their triggers and carries out their runs. A checked
 * request or a stored row becomes an `Entry`, `arm` gives it a trigger by its type, and the
 * trigger calls `executeJobAction`, which performs the action, updates the job with its row and
 * tells the page. Being in the map is what makes an entry count: a run that ends after its entry
 * was taken out writes nothing.
 */
import { randomUUID } from 'node:crypto';
import * as z from 'zod/mini';
import type {
  CreateJobResult,
  JobRunResult,
  ScheduledJob,
  WatchTriggerData,
} from '#bridge/records/scheduler.ts';
import { attempt } from '../../platform/register.ts';
import { onExchange } from '../../storage/database/database.ts';
import {
  removeJobFromDb,
  jobOfRow,
  saveJob,
  type ScheduledJobRow,
} from '../../storage/tables/scheduled-jobs.ts';
import { checked, isText } from '../../support/values/checked.ts';
import { maybe } from '../../support/values/maybe.ts';
import { db } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';
import { performAction } from './actions.ts';
import { startCronJob, startOnceTimer, wasDue } from './clock.ts';
import { sendSystemNotification } from './notify.ts';
import type { Trigger } from './trigger.ts';
import { startFileWatcher } from './watcher.ts';

interface Entry {
  job: ScheduledJob;
  trigger?: Trigger;
  /** The last run that its trigger started. */
  running?: Promise<JobRunResult>;
}

/**
 * Keeps paused, failed and completed jobs too, until they are deleted or everything is stopped.
 */
const activeJobs = new Map<string, Entry>();

const requestSchema = z.object({
  type: z.enum(['cron', 'watch', 'once']),
  label: z.string(),
  cronExpr: maybe(z.string()),
  watchPath: maybe(z.string()),
  watchFileTypes: maybe(z.array(z.string())),
  delayMs: maybe(z.number()),
  action: z.object({ type: z.string(), params: maybe(z.record(z.string(), z.unknown())) }),
  solutionId: maybe(z.string()),
  conversationId: maybe(z.string()),
});

/**
 * UTC text in ISO form, whose alphabetical order is that of time; `listJobs` sorts by it.
 */
const now = (): string => new Date().toISOString();

/** Changes the job and its row. When the row can't be written the job goes on in memory. */
function persistJob(job: ScheduledJob, changes: Partial<ScheduledJob> = {}): void {
  Object.assign(job, changes);
  try {
    if (db) saveJob(db, job);
  } catch (error) {
    console.error('[Scheduler] 持久化失败:', error);
  }
}

async function disarm(entry: Entry): Promise<void> {
  const { trigger } = entry;
  entry.trigger = undefined;
  await trigger?.stop();
}

async function executeJobAction(entry: Entry, files?: WatchTriggerData[]): Promise<JobRunResult> {
  const { job } = entry;
  // Taken before the action, so `lastRunAt` and `updatedAt` tell when the run began, however long
  // it took.
  const timestamp = now();
  // Run by hand, it must not come a second time.
  if (job.type === 'once') void disarm(entry);
  const outcome = await attempt(async () => ({
    success: true,
    output: await performAction(job, files),
  }));
  // Compares the entry and not just the id: after a stop and a new load the same id can belong to
  // another entry, and a deleted job's row must not be written again.
  if (activeJobs.get(job.id) === entry) {
    if (job.type === 'once') job.status = outcome.success ? 'completed' : 'failed';
    persistJob(job, { runCount: job.runCount + 1, lastRunAt: timestamp, updatedAt: timestamp });
  }
  const result = { jobId: job.id, timestamp, ...outcome };
  mainPage.send('scheduler:jobExecuted', result);
  return result;
}

/** Of a job that waits: its creation, its resumption, its last run or the last word of one that was missed. */
const lastChange = (job: ScheduledJob): number => Date.parse(job.updatedAt);

/** Answers why the job's trigger could not be started, if so. */
function arm(entry: Entry, { isNew = false } = {}): string | undefined {
  const { job } = entry;
  const run = (files?: WatchTriggerData[]): void => {
    entry.running = executeJobAction(entry, files);
  };
  // A single job is due at `createdAt` plus `delayMs`, so neither a pause nor a restart moves it:
  // made at 0:00 with three hours to wait and resumed at 2:00, it has one hour left.
  try {
    if (job.type === 'cron') entry.trigger = startCronJob(job.cronExpr, () => run());
    else if (job.type === 'watch') entry.trigger = startFileWatcher(job, run, !isNew);
    else
      entry.trigger = startOnceTimer(Date.parse(job.createdAt) + (job.delayMs ?? 0), () => run());
    return undefined;
  } catch (error) {
    const { message } = error as Error;
    console.error(`[Scheduler] ${message}`);
    return message;
  }
}

export async function createJob(request: unknown): Promise<CreateJobResult> {
  const createdAt = now();
  const job: ScheduledJob = {
    id: randomUUID(),
    ...checked(requestSchema, request, '任务'),
    status: 'active',
    runCount: 0,
    createdAt,
    updatedAt: createdAt,
  };
  const entry: Entry = { job };
  activeJobs.set(job.id, entry);
  const error = arm(entry, { isNew: true });
  // A job that can't be started is still kept and saved, as failed, and the answer is a success
  // that carries the error.
  if (error) job.status = 'failed';
  persistJob(job);
  // A single job without delay started its run inside `arm`. Waiting for it lets the answer show
  // the job as completed or failed, with `runCount` 1.
  await Promise.all([entry.trigger?.ready, entry.running]);
  return { success: true, job: { ...job }, ...(error && { error }) };
}

/** Newest first. */
export const listJobs = (solutionId = ''): ScheduledJob[] =>
  [...activeJobs.values()]
    .map(({ job }) => ({ ...job }))
    .filter((job) => !solutionId || job.solutionId === solutionId)
    .toSorted((a, b) => a.createdAt.localeCompare(b.createdAt))
    .toReversed();

export function getJob(id: string): ScheduledJob | null {
  const entry = activeJobs.get(id);
  return entry ? { ...entry.job } : null;
}

export async function pauseJob(id: string): Promise<{ success: boolean }> {
  const entry = activeJobs.get(id);
  if (entry?.job.status !== 'active') return { success: false };
  persistJob(entry.job, { status: 'paused', updatedAt: now() });
  await disarm(entry);
  return { success: true };
}

export async function resumeJob(id: string): Promise<{ success: boolean; error?: string }> {
  const entry = activeJobs.get(id);
  if (entry?.job.status !== 'paused') return { success: false };
  // The new `updatedAt` also keeps what fell due during the pause from being told as missed at the
  // next load.
  persistJob(entry.job, { status: 'active', updatedAt: now() });
  const error = arm(entry);
  await entry.trigger?.ready;
  return { success: true, ...(error && { error }) };
}

export async function deleteJob(id: string): Promise<{ success: boolean }> {
  const entry = activeJobs.get(id);
  if (!entry) return { success: false };
  // Once the entry is out of the map, a run still under way can't save the row again when it ends.
  activeJobs.delete(id);
  try {
    if (db) removeJobFromDb(db, id);
  } catch (error) {
    console.error('[Scheduler] 删除持久化记录失败:', error);
  }
  await disarm(entry);
  return { success: true };
}

/**
 * Runs a job whatever its status, a paused one too, and counts it like a run of its trigger.
 */
export async function triggerJob(id: string) {
  const entry = activeJobs.get(id);
  if (!entry) return { success: false, error: '任务不存在' };
  const result = await executeJobAction(entry);
  return { success: result.success, result };
}

/** A recurring job isn't made up for: only what its reminder would have said is said, once, and that's no run. */
function tellMissed(job: ScheduledJob): void {
  const { type, action } = job;
  if (type !== 'cron' || action.type !== 'notify' || !wasDue(job.cronExpr, lastChange(job))) return;
  // Moves the point that `wasDue` measures from. An hourly job last changed at 0:30 and loaded a
  // day later is told as missed; loaded again a minute after that, its next time still lies ahead.
  persistJob(job, { updatedAt: now() });
  const { title, ...params } = action.params ?? {};
  sendSystemNotification({
    ...params,
    title: `错过的提醒：${isText(title) && title ? title : job.label}`,
  });
}

/** Answers how many came back. A single job whose time has passed meanwhile runs now. */
export function loadPersistedJobs(rows: ScheduledJobRow[]): number {
  for (const row of rows) {
    // A job already in the map keeps its trigger; a second entry would run it twice.
    if (activeJobs.has(row.id)) continue;
    try {
      const job = jobOfRow(row);
      // Only a check: the job itself is kept, with the id, status and counts that the schema
      // doesn't name. A bad row throws and is skipped without holding up the others.
      checked(requestSchema, job, '任务');
      const entry: Entry = { job };
      activeJobs.set(job.id, entry);
      if (job.status !== 'active') continue;
      arm(entry);
      tellMissed(job);
    } catch (error) {
      console.error('[Scheduler] 加载持久化任务失败:', row.id, error);
    }
  }
  console.log(`[Scheduler] 恢复了 ${activeJobs.size} 个持久化任务`);
  return activeJobs.size;
}

/** The rows keep their status. */
export async function stopAllJobs(): Promise<void> {
  const entries = [...activeJobs.values()];
  // Emptied before the wait, so that runs ending meanwhile write nothing and the rows can be
  // loaded anew.
  activeJobs.clear();
  await Promise.all(entries.map(disarm));
}

// Before anything else runs: a job of the former database must not be written into the new one.
onExchange(() => void stopAllJobs());
