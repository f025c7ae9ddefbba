/*
 * Lists the jobs that the machine's scheduler holds and lets the user pause, resume or delete each
 * one. The section and its rows share one query key: a row's mutations name it for reloading, and
 * the section reloads it when the scheduler reports that a job has run. The list on the screen is
 * therefore always drawn from the scheduler's answer and is not edited in place.
 */
import type { ZideverBridge } from '#bridge/index.ts';
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import { Pause, Play, Trash2 } from 'lucide-react';
import { useEffect } from 'react';
import { failureText } from '#page/service/errors.ts';
import { queryOptions, reload, useMutation, useQuery } from '#page/service/queries/query.ts';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { RowList } from '#page/ui/data/RowList.tsx';
import { StateBadge, type StateLooks } from '#page/ui/data/StateBadge.tsx';
import { formatShortDateTime } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { jobTiming } from './job-timing.ts';

type Scheduler = ZideverBridge['scheduler'];

/**
 * Holds no look for 'completed', because jobsQuery drops those jobs before they reach a row. A
 * status added to the scheduler needs an entry here if it is to be listed.
 */
const STATES: StateLooks = {
  active: { label: '运行中', tone: 'good' },
  paused: { label: '已暂停', tone: 'neutral' },
  failed: { label: '失败', tone: 'bad' },
};

/**
 * The one place where the key is written. It does not depend on the scheduler, so each call gives
 * an equal key, and the rows can build the query again merely to read its key.
 */
const jobsQuery = (scheduler: Scheduler) =>
  queryOptions({
    queryKey: ['jobs-of-this-machine'],
    // One that has run and will never run again is nothing to stop.
    queryFn: async () => (await scheduler.list()).filter(({ status }) => status !== 'completed'),
  });

function Job({ job, scheduler }: { job: ScheduledJob; scheduler: Scheduler }) {
  const { id, label, status, lastRunAt } = job;
  const reloads = [jobsQuery(scheduler).queryKey];
  const active = status === 'active';
  // One mutation serves both directions, chosen by the status at the time of drawing: an active
  // job is paused, another one resumed.
  const turn = useMutation({
    mutationFn: async () => {
      // The two calls answer in different shapes. Adding an undefined error to the pause answer
      // lets both be destructured alike, so only an answer from resume can bring an error here.
      const { error } = active
        ? { ...(await scheduler.pause(id)), error: undefined }
        : await scheduler.resume(id);
      // An error inside an answer does not reject by itself; throwing turns it into a failed
      // mutation.
      if (error) throw new Error(error);
    },
    reloads,
  });
  const remove = useMutation({ mutationFn: () => scheduler.delete(id), reloads });
  // Deletion waits for a yes in the dialog, which names the job by its label. A no ends here
  // without calling the scheduler.
  const askAndRemove = async (): Promise<void> => {
    const question = { title: '删除这个任务？', text: label, action: '删除任务', danger: true };
    if (await askToConfirm(question)) remove.mutate();
  };
  // Either action locks both buttons of this row, so a job cannot be paused while its deletion is
  // under way. Other rows have their own mutations and stay usable.
  const busy = turn.isPending || remove.isPending;
  // A failed job gets no pause or resume button and can only be deleted.
  return (
    <li className="flex items-center gap-3 px-4 py-2.5">
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-2">
          <span className="truncate" title={label}>
            {label}
          </span>
          <StateBadge looks={STATES} state={status} />
        </p>
        <p className="truncate text-caption text-muted" title={jobTiming(job)}>
          {jobTiming(job)}
        </p>
      </div>
      <span className="text-caption text-muted tabular-nums">
        {lastRunAt ? `上次运行 ${formatShortDateTime(lastRunAt)}` : '尚未运行'}
      </span>
      {status !== 'failed' && (
        <IconButton
          size="small"
          icon={active ? Pause : Play}
          label={`${active ? '暂停' : '恢复'} ${label}`}
          disabled={busy}
          onClick={() => turn.mutate()}
        />
      )}
      <IconButton
        size="small"
        icon={Trash2}
        label={`删除 ${label}`}
        disabled={busy}
        onClick={() => void askAndRemove()}
      />
    </li>
  );
}

/** What this machine does by itself: reminders, scheduled actions and watched folders made in a conversation. */
export function JobsSection({ scheduler }: { scheduler: Scheduler }) {
  const { data: jobs, error } = useQuery(jobsQuery(scheduler));
  // onJobExecuted returns the function that ends the subscription, and the effect passes it on as
  // its cleanup. So the listener goes when the section is closed or is given another scheduler,
  // and the last run times stay current while it is open.
  useEffect(
    () => scheduler.onJobExecuted(() => void reload(jobsQuery(scheduler).queryKey)),
    [scheduler],
  );
  return (
    <Section title="本机任务">
      <p className="mb-3 text-muted">
        在对话中创建的提醒、定时操作和文件夹监控，程序打开时在本机运行。
      </p>
      {error && <Notice tone="bad">{failureText(error)}</Notice>}
      {jobs && (
        <RowList label="本机任务" items={jobs} empty={<p>没有任务。</p>}>
          {(job) => <Job key={job.id} job={job} scheduler={scheduler} />}
        </RowList>
      )}
    </Section>
  );
}
