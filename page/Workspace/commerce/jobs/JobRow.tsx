/*
 * Draws one recurring job as a list item: a switch, the name with the state of its last run, the
 * schedule text and, where permitted, a start button. The row keeps no copy of the job. The
 * switch, the schedule and the button write through the store, and the result shows once the `job`
 * prop comes back changed. The one local state is the schedule text while it is being typed.
 */
import { CircleCheck, CircleX, Clock, Play } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { Switch } from '#page/ui/fields/Switch.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { formatShortDateTime } from '#page/ui/format/index.ts';
import type { PeriodicJob } from './defaults.ts';
import { changeJobs, startJob } from './store.ts';

function Schedule({ job, editable }: { job: PeriodicJob; editable: boolean }) {
  // Undefined means "not editing". An empty string is still an edit, so clearing the field doesn't
  // close it.
  const [typed, setTyped] = useState<string>();
  if (typed === undefined) {
    return editable ? (
      <Button
        size="small"
        look="quiet"
        icon={Clock}
        title="修改时间说明"
        onClick={() => setTyped(job.cronHuman)}
      >
        <span className="max-w-36 truncate">{job.cronHuman}</span>
      </Button>
    ) : (
      <span className="flex h-7 items-center gap-1 px-2 text-caption text-muted">
        <Clock aria-hidden className="size-3.5" />
        <span className="max-w-36 truncate">{job.cronHuman}</span>
      </span>
    );
  }
  // Runs on Enter and on leaving the field. When the store couldn't save, the field stays open
  // with the typed text, ready for another try.
  const save = () => {
    if (changeJobs([job.id], { cronHuman: typed })) setTyped(undefined);
  };
  // React's `onBlur` bubbles, so the wrapper hears the field inside it lose focus.
  return (
    <div onBlur={save}>
      <TextField
        label="执行时间"
        labelHidden
        autoFocus
        value={typed}
        onChange={setTyped}
        onEnter={save}
      />
    </div>
  );
}

/**
 * The two rights are independent: someone who may not manage jobs can still be allowed to start
 * them.
 */
interface JobRowProps {
  job: PeriodicJob;
  canManage: boolean;
  canStart: boolean;
}

/**
 * While a run is on, the button is disabled, so a second click can't replace the `lastRun` by
 * which the store recognises the run that it is to end. A `lastStatus` other than the three tested
 * shows no mark.
 */
export function JobRow({ job, canManage, canStart }: JobRowProps) {
  const { id, name, enabled, lastRun, lastStatus } = job;
  return (
    <li className="flex items-center gap-3 px-4 py-3">
      <Switch
        label={name}
        on={enabled}
        disabled={!canManage}
        onChange={(on) => changeJobs([id], { enabled: on })}
      />
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-2">
          <span className={enabled ? undefined : 'text-muted'}>{name}</span>
          {lastStatus === 'running' && (
            <Status live tone="info">
              运行中
            </Status>
          )}
          {lastStatus === 'success' && (
            <CircleCheck aria-label="模拟运行完成" className="text-good" />
          )}
          {lastStatus === 'failed' && <CircleX aria-label="运行失败" className="text-bad" />}
        </p>
        <p className="text-caption text-muted">{job.description}</p>
      </div>
      <div className="w-44 shrink-0">
        <Schedule job={job} editable={canManage} />
        {lastRun && (
          <p className="px-2 text-caption text-faint">上次: {formatShortDateTime(lastRun)}</p>
        )}
      </div>
      {canStart && (
        <Button
          size="small"
          icon={Play}
          disabled={lastStatus === 'running'}
          onClick={() => startJob(id)}
        >
          立即执行
        </Button>
      )}
    </li>
  );
}
