import type { CreateJobRequest, JobAction } from '#bridge/records/scheduler.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { NO_FOLDER, paramsOf, required, succeeded, type ActionCall } from './call.ts';

const JOB_TYPES: CreateJobRequest['type'][] = ['cron', 'watch', 'once'];

/** Each kind of job action, with those of its parameters that are texts. */
const JOB_TEXTS = {
  notify: ['title', 'body'],
  agent_query: ['query', 'expert'],
  pipeline: ['template_id'],
  open_app: ['target'],
  custom_ipc: ['channel'],
};

/** What the answer wants done when the job is due. Checked now: later nobody would see it fail. */
function jobActionOf({ params, agentBaseUrl }: ActionCall): JobAction | undefined {
  const given = params.record('action');
  if (!given) return undefined;
  const { text, record } = paramsOf(given);
  const type = required(text('type'), '任务的 action 缺少 type');
  const names = required(lookUp(JOB_TEXTS, type), `未知的 action 类型: ${type}`);
  const own = paramsOf(record('params'));
  const texts = Object.fromEntries(names.map((name) => [name, own.text(name)]));
  const { target, channel } = texts;
  if (type === 'open_app' && !target) throw new Error('缺少目标路径');
  if (channel && !channel.startsWith('scheduler:')) throw new Error(`不允许的事件名称: ${channel}`);
  return {
    type,
    params: { ...own.all, ...texts, ...(type === 'agent_query' && { agentBaseUrl }) },
  };
}

async function createJob(
  { bridge, label, params }: ActionCall,
  request: Omit<CreateJobRequest, 'label'>,
  otherwise: string,
) {
  const { job, error } = await succeeded(
    bridge.scheduler.create({ ...request, label, solutionId: params.text('solution_id') }),
    otherwise,
  );
  if (job.status !== 'failed') return job;
  // It will never run, and every further try would leave another.
  await bridge.scheduler.delete(job.id);
  throw new Error(error ?? otherwise);
}

export function scheduleJob(call: ActionCall) {
  const { params, label } = call;
  const wanted = params.text('job_type') ?? 'cron';
  const request = {
    type: required(
      JOB_TYPES.find((type) => type === wanted),
      `未知的任务类型: ${wanted}`,
    ),
    cronExpr: params.text('cron_expr'),
    delayMs: params.number('delay_ms') ?? params.number('delayMs'),
    action: jobActionOf(call) ?? { type: 'notify', params: { title: label, body: '' } },
  };
  return createJob(call, request, '创建定时任务失败');
}

export async function watchFolder(call: ActionCall) {
  const { bridge, target, params } = call;
  const given = jobActionOf(call);
  const watchFileTypes = params.texts('watch_file_types');
  const watchPath =
    target ||
    params.text('watch_path') ||
    required(await bridge.scheduler.selectWatchDir(), NO_FOLDER);
  const action = given ?? { type: 'notify', params: { title: '文件变化', body: watchPath } };
  return createJob(call, { type: 'watch', watchPath, watchFileTypes, action }, '创建文件监控失败');
}
