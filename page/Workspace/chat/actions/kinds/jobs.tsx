/*
 * Creates scheduler jobs, either timed ones or ones that watch a folder. Parsing settles what the
 * job does as a JobPlan, falling back to a plain notice where the request names no action, and the
 * effects are worded from that plan. Both kinds end in createJob, which fills in the agent's
 * address, and removes a job that the scheduler reports as failed. Times are turned into a delay
 * only in perform, since the button may be pressed long after parsing.
 */
import type { CreateJobRequest, JobAction } from '#bridge/records/scheduler.ts';
import { cronText, formatDateTime, lookUp } from '#page/ui/format/index.ts';
import { jobLines } from '../results/lines.ts';
import { ScheduleCreatedCard } from '../results/ScheduleCreatedCard.tsx';
import { NO_FOLDER, succeeded, type ActionCall } from './define/call.ts';
import type { Effect } from './define/effects.ts';
import { jobPlanOf, noticePlan, type JobPlan } from './job-action.ts';
import { kind } from './define/kind.ts';
import { required } from './define/params.ts';
import { quoted } from './define/quoted.ts';

async function createJob(
  { bridge, agentBaseUrl }: ActionCall,
  request: CreateJobRequest,
  otherwise: string,
) {
  const { type, params } = request.action;
  // The agent's address is known only from the call, not at parse time, so an agent_query gets it
  // here. The params are copied, which leaves the parsed plan as it was for another press.
  const action: JobAction =
    type === 'agent_query' ? { type, params: { ...params, agentBaseUrl } } : request.action;
  const { job, error } = await succeeded(
    bridge.scheduler.create({ ...request, action }),
    otherwise,
  );
  if (job.status !== 'failed') return job;
  // It will never run, and every further try would leave another.
  await bridge.scheduler.delete(job.id);
  throw new Error(error ?? otherwise);
}

/** What a job does when nobody is there, after the words for when that is. */
const jobEffect = (when: string, { words, alone, file }: JobPlan): Effect => ({
  kind: alone ? 'repeat' : 'remind',
  object: `${when} ${words}`,
  asks: alone,
  ...(file !== undefined && { file }),
});

/**
 * Largest unit first: delayText walks the entries in this order and takes each unit out of what
 * the larger ones left.
 */
const UNITS = { 天: 86_400_000, 小时: 3_600_000, 分钟: 60_000, 秒: 1000 };

/** 90 天后, 1 小时 30 分钟后 */
function delayText(delayMs: number): string {
  let left = delayMs;
  // For 5,400,000 ms, days give 0 and are dropped, hours give 1 and leave 1,800,000, and minutes
  // give 30, so the text is "1 小时 30 分钟后". Less than a second leaves no parts and reads as "马上".
  const parts = Object.entries(UNITS).flatMap(([unit, length]) => {
    const count = Math.floor(left / length);
    left -= count * length;
    return count > 0 ? `${count} ${unit}` : [];
  });
  return parts.length > 0 ? `${parts.join(' ')}后` : '马上';
}

/**
 * For a one-time job, at is a fixed moment in milliseconds and wins over delayMs wherever both are
 * set.
 */
type Timing =
  | { type: 'cron'; cronExpr: string }
  | { type: 'once'; delayMs: number; at: number | undefined };

function timeText(timing: Timing): string {
  if (timing.type === 'cron') return quoted(cronText(timing.cronExpr));
  return timing.at ? formatDateTime(timing.at) : delayText(timing.delayMs);
}

/** As the scheduler takes it: counted from now. */
function timingFrom(timing: Timing) {
  if (timing.type === 'cron') return timing;
  const { type, at, delayMs } = timing;
  if (!at) return { type, delayMs };
  // A fixed moment is measured against the clock at the time of the press. With at 10:00, a press
  // at 9:45 gives 900,000 ms, and one at 10:00 or later is refused.
  const left = at - Date.now();
  if (left <= 0) throw new Error(`${formatDateTime(at)} 已经过了，请换一个时间`);
  return { type, delayMs: left };
}

export const schedule = kind({
  level: 2,
  icon: '⏰',
  name: '创建定时任务',
  parse({ label, params }) {
    const wanted = params.text('job_type') ?? 'cron';
    const plan = jobPlanOf(params) ?? noticePlan({ title: label, body: '' });
    const timing = required(
      lookUp(
        {
          cron: () => ({
            type: 'cron' as const,
            cronExpr: required(params.text('cron_expr'), '定时任务没有说明执行时间'),
          }),
          // delay_ms goes before delayMs, and a negative delay becomes 0. A run_at that can't be
          // parsed gives NaN, which || turns into undefined, so the delay applies.
          once: () => ({
            type: 'once' as const,
            delayMs: Math.max(params.number('delay_ms') ?? params.number('delayMs') ?? 0, 0),
            // A day and its hour stay what they are, however late the button is pressed.
            at: Date.parse(params.text('run_at') ?? '') || undefined,
          }),
        },
        wanted,
      ),
      `未知的任务类型: ${wanted}`,
    )();
    return { ...timing, plan, solutionId: params.text('solution_id') };
  },
  effects: (job) => [jobEffect(timeText(job), job.plan)],
  // What remains in timing is the cron expression or the delay and moment; timingFrom drops at
  // before the request is sent.
  async perform({ plan, solutionId, ...timing }, call) {
    const request = { solutionId, label: plan.label ?? plan.words, action: plan.action };
    return createJob(call, { ...request, ...timingFrom(timing) }, '创建定时任务失败');
  },
  lines: jobLines,
  card: (job) => <ScheduleCreatedCard job={job} type="schedule" />,
});

export const watch = kind({
  level: 2,
  icon: '👁',
  name: '监控文件夹',
  parse: ({ target, params }) => ({
    watchPath: target || params.text('watch_path') || undefined,
    watchFileTypes: params.texts('watch_file_types'),
    plan: jobPlanOf(params),
    solutionId: params.text('solution_id'),
  }),
  effects: ({ watchPath, watchFileTypes = [], plan }) => [
    {
      kind: 'watch',
      object: `${quoted(watchPath ?? '') || '（由你选择）'}${
        watchFileTypes.length > 0 ? `（${quoted(watchFileTypes.join('、'))}）` : ''
      }`,
      // It is made where there is none.
      asks: watchPath !== undefined,
    },
    ...(plan ? [jobEffect(plan.onChange ? '有新文件或文件改动时' : '有新文件时', plan)] : []),
  ],
  async perform({ watchPath: given, plan, ...job }, call) {
    const watchPath = given ?? required(await call.bridge.scheduler.selectWatchDir(), NO_FOLDER);
    // The fallback notice has the watched path as its body, so it can be built only now that the
    // folder is known.
    const {
      words,
      label = words,
      action,
    } = plan ?? noticePlan({ title: '文件变化', body: watchPath });
    return createJob(call, { ...job, type: 'watch', watchPath, label, action }, '创建文件监控失败');
  },
  lines: jobLines,
  card: (job) => <ScheduleCreatedCard job={job} type="watch" />,
});
