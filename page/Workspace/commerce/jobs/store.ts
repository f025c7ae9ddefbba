import { create } from 'zustand';
import { listWithIds, storedRecord } from '#page/files/stored-record.ts';
import { flag, list, optional, record, text } from '#page/service/requests/schema.ts';
import { defaultScheduledJobs, type PeriodicJob } from './defaults.ts';

const RUN_MS = 2000;

const knownMembers = record({
  id: text,
  name: text,
  description: text,
  cron: text,
  cronHuman: text,
  workflowId: optional(text),
  enabled: flag,
  category: text,
  lastRun: optional(text),
  lastStatus: optional(text),
});
const ABSENT = { workflowId: undefined, lastRun: undefined, lastStatus: undefined };

/** With the members that this version doesn't know. */
const jobList = list((value): PeriodicJob => ({
  ...(value as object),
  ...ABSENT,
  ...knownMembers(value),
}));

const { read: loadScheduledJobs, write: saveScheduledJobs } = storedRecord<PeriodicJob[]>({
  key: 'kiv-scheduler-jobs',
  name: '定期任务',
  schema: { parse: (value) => jobList(listWithIds().parse(value)) },
  fallback: () => defaultScheduledJobs,
});

/** What is stored, for the panel to draw. */
export const useScheduledJobs = create<{ jobs: PeriodicJob[] }>()(() => ({ jobs: [] }));

/** Always from the stored list: a run may end long after its panel has closed. False when it couldn't be saved. */
export function changeJobs(ids: string[], change: Partial<PeriodicJob>): boolean {
  const jobs = loadScheduledJobs().map((job) =>
    ids.includes(job.id) ? { ...job, ...change } : job,
  );
  const saved = saveScheduledJobs(jobs);
  if (saved) useScheduledJobs.setState({ jobs });
  return saved;
}

function finish(id: string, lastRun: string | undefined): void {
  const job = loadScheduledJobs().find((one) => one.id === id);
  if (job?.lastStatus === 'running' && job.lastRun === lastRun)
    changeJobs([id], { lastStatus: 'success' });
}

/** A rehearsal: nothing is run. */
export function startJob(id: string): void {
  const lastRun = new Date().toISOString();
  if (changeJobs([id], { lastRun, lastStatus: 'running' }))
    setTimeout(() => finish(id, lastRun), RUN_MS);
}

/** Reads the list. A run whose timer went with the last session would never end, so each gets one again. */
export function openJobs(): void {
  const jobs = loadScheduledJobs();
  useScheduledJobs.setState({ jobs });
  for (const { id, lastRun } of jobs.filter(({ lastStatus }) => lastStatus === 'running')) {
    const left = Date.parse(lastRun ?? '') + RUN_MS - Date.now();
    if (left > 0) setTimeout(() => finish(id, lastRun), Math.min(left, RUN_MS));
    else finish(id, lastRun);
  }
}
