import { useEffect, useState } from 'react';
import { openedBy, type ScheduledJob } from '#bridge/records/scheduler.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { StateBadge, type StateLooks } from '#page/ui/data/StateBadge.tsx';
import { formatDateTime, lookUp } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { Remark, ResultCard } from './ResultCard.tsx';

const STATES: StateLooks = {
  active: { label: '运行中', tone: 'good' },
  failed: { label: '失败', tone: 'bad' },
  paused: { label: '已暂停', tone: 'neutral' },
  completed: { label: '已完成', tone: 'neutral' },
  deleted: { label: '已删除', tone: 'neutral' },
};

/** Such jobs are announced when they are due, and nothing takes them up. */
const LIMITS = {
  agent_query: '此任务触发时只发出信号，不会自动向 AI 专家提问',
  pipeline: '此任务触发时只发出信号，不会自动运行数据管道',
};

/** How the job stands by now: it may have run, or been stopped in the settings. */
function useStatus({ id, status }: Partial<ScheduledJob>): string | undefined {
  const scheduler = globalThis.zideverBridge?.scheduler;
  const [now, setNow] = useState<string>();
  useEffect(() => {
    if (!id || !scheduler) return undefined;
    const look = () =>
      scheduler.get(id).then(
        (job) => setNow(job?.status ?? 'deleted'),
        () => undefined,
      );
    void look();
    return scheduler.onJobExecuted(({ jobId }) => void (jobId === id && look()));
  }, [id, scheduler]);
  return now ?? status;
}

export function ScheduleCreatedCard({ job, type }: { job: Partial<ScheduledJob>; type: string }) {
  const status = useStatus(job);
  const { id, label, cronExpr, delayMs, createdAt, watchPath, watchFileTypes = [] } = job;
  if (!id && !label) return null;
  const opened = job.action && openedBy(job.action);
  const limit = lookUp(LIMITS, job.action?.type);
  return (
    <ResultCard
      sign={type === 'watch' ? '👁' : '⏰'}
      title={`${type === 'watch' ? '文件监控' : '定时任务'}已创建`}
      aside={status ? <StateBadge looks={STATES} state={status} /> : <Badge>运行中</Badge>}
    >
      <p>{label}</p>
      {opened && <Remark sign="🚀">打开：{opened}</Remark>}
      {cronExpr && (
        <Remark sign="🕐">
          定时表达式：<code className="font-mono">{cronExpr}</code>（北京时间）
        </Remark>
      )}
      {job.type === 'once' && createdAt && (
        <Remark sign="🕐">
          执行时间：{formatDateTime(Date.parse(createdAt) + (delayMs ?? 0))}
        </Remark>
      )}
      {watchPath && <Remark sign="📂">监控: {watchPath}</Remark>}
      {watchFileTypes.length > 0 && (
        <Remark sign="📎">文件类型: {watchFileTypes.join(', ')}</Remark>
      )}
      {id && <Remark sign="🆔">{id.slice(0, 8)}...</Remark>}
      {limit && <Notice tone="warn">{limit}</Notice>}
    </ResultCard>
  );
}
