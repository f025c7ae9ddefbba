/*
 * Shows whether the distilling job runs and when, starts it by hand, and lists its watchlist and
 * latest batches. One query supplies the status, the watchlist and the batches; the refresh
 * button, the retry and the end of a manual run all reload it by the same key. The knowledge base
 * below does its own loading.
 */
import { CalendarClock, Play, RefreshCw } from 'lucide-react';
import { useKeptMutation } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { reload, useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatShortDateTime } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { InvestLoadError, InvestLoadingCard, InvestPageFrame } from '../client/frame.tsx';
import {
  runAll,
  SCHEDULER_KEY,
  schedulerQuery,
  type DistillBatchRun,
  type DistillSchedulerStatus,
} from './api.ts';
import { KnowledgeBase } from './KnowledgeBase.tsx';
import { Watchlist } from './Watchlist.tsx';

/**
 * Needs no component state, so it lives outside the panel and serves both the refresh button and
 * the retry. The promise is dropped on purpose: progress and failure come back through the query.
 */
const load = () => void reload(SCHEDULER_KEY);

/**
 * The colour and text follow the scheduler itself, while the button follows the manual run. The
 * two are independent, so a run can be started with the scheduler stopped.
 */
function JobStatus({ status }: { status: DistillSchedulerStatus }) {
  const run = useKeptMutation('distill/run', {
    mutationFn: runAll,
    // Runs after a failure as well as a success, so the times and batches shown are asked for anew
    // even when the run ended in an error.
    onSettled: () => reload(SCHEDULER_KEY),
  });
  return (
    <Card>
      <div className="flex items-center justify-between gap-4">
        <div className="space-y-1">
          <Status tone={status.running ? 'good' : 'neutral'} live={status.running}>
            {status.running ? '调度器运行中' : '调度器已停止'}
          </Status>
          <div className="flex flex-wrap gap-x-6 wrap-anywhere tabular-nums">
            <p>下次运行：{formatShortDateTime(status.next_run)}</p>
            <p>上次运行：{formatShortDateTime(status.last_run)}</p>
            {status.trigger && <p className="basis-full text-muted">调度规则：{status.trigger}</p>}
          </div>
        </div>
        <Button look="primary" icon={Play} busy={run.isPending} onClick={() => run.mutate()}>
          {run.isPending ? '运行中…' : '立即运行全部'}
        </Button>
      </div>
    </Card>
  );
}

/**
 * Counts that are missing read as a dash and a 0 as 0, but failures are named only when there are
 * some. A run with 5 in total, 4 successes and 1 skipped therefore has no failure entry. The rows
 * carry no id, so their position serves as the key.
 */
function BatchRuns({ runs }: { runs: DistillBatchRun[] }) {
  return (
    <Card flush>
      <Disclosure title={`最近批量记录（${runs.length}）`}>
        <ul className="divide-y divide-line tabular-nums">
          {runs.map((run, index) => (
            <li key={index} className="flex flex-wrap gap-x-4 py-2">
              <span>{formatShortDateTime(run.started_at)}</span>
              <span className="flex-1 text-muted">{run.triggered_by}</span>
              <span>总计 {run.total ?? '—'}</span>
              <span className="text-good">成功 {run.success ?? '—'}</span>
              <span className="text-warn">跳过 {run.skipped ?? '—'}</span>
              {run.failed > 0 && <span className="text-bad">失败 {run.failed}</span>}
            </li>
          ))}
        </ul>
      </Disclosure>
    </Card>
  );
}

/** Watches and commands the service's daily job that distils the reports of a watchlist. */
export function DistillSchedulerPanel() {
  // isPending covers the wait for the first answer and shows the loading card; isFetching covers
  // later reloads too and keeps the refresh button busy. Data and error can be present together: a
  // failed reload puts the error above what was loaded before.
  const { data, error, isPending, isFetching } = useQuery(schedulerQuery);
  // The knowledge base stands outside the check for data, so it can be used even if the
  // scheduler's own query fails.
  return (
    <InvestPageFrame
      title="定时蒸馏调度器"
      subtitle="每日自动抓取 Watchlist 研报并蒸馏入 KB 缓存"
      icon={CalendarClock}
      actions={<IconButton icon={RefreshCw} label="刷新" busy={isFetching} onClick={load} />}
    >
      <InvestLoadError
        message={error && failureText(error)}
        partial={data !== undefined}
        onRetry={load}
      />
      {isPending && <InvestLoadingCard />}
      {data && (
        <>
          <JobStatus status={data.status} />
          <Watchlist items={data.watchlist} />
          {data.batchRuns.length > 0 && <BatchRuns runs={data.batchRuns} />}
        </>
      )}
      <KnowledgeBase />
    </InvestPageFrame>
  );
}
