import { MACRO_TYPES, typeOfFile } from '#bridge/records/document-types.ts';
import type { JobAction, NotificationClickAction } from '#bridge/records/scheduler.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { describeEffects } from './define/effects.ts';
import { clickOf, noticeText } from './messages.ts';
import { paramsOf, required, type Params } from './define/params.ts';
import { parsePipeline, pipelineEffects } from './pipeline/parse.ts';
import { place, quoted } from './define/quoted.ts';

/** What a job does when it is due. */
export interface JobPlan {
  action: JobAction;
  words: string;
  /** What lists call the job, if not by those words: they say themselves which file is opened. */
  label?: string;
  /** It does more than tell the user something. */
  alone: boolean;
  /** The file that it opens. */
  file?: string;
  /** A watched folder tells of changed files too. */
  onChange?: boolean;
}

interface JobNotice {
  title: string;
  body: string;
  urgency?: string | undefined;
  onClick?: NotificationClickAction | undefined;
}

export function noticePlan(notice: JobNotice): JobPlan {
  const { type, target } = notice.onClick ?? {};
  const opens = type === 'open_url' || type === 'open_file' ? target : undefined;
  return {
    action: { type: 'notify', params: { ...notice } },
    words: noticeText(notice) + (opens ? `，点击后打开 ${place(opens)}` : ''),
    alone: opens !== undefined,
    ...(opens !== undefined && { file: opens }),
  };
}

const READERS: Record<string, (params: Params) => JobPlan> = {
  notify(params) {
    const { text } = params;
    const [title, body] = [text('title') ?? '', text('body') ?? ''];
    return noticePlan({
      title: title || '提醒',
      body,
      urgency: text('urgency'),
      onClick: clickOf(params),
    });
  },
  agent_query({ text }) {
    const [query, expert] = [text('query') ?? '', text('expert')];
    return {
      action: { type: 'agent_query', params: { query, expert } },
      words: `向 AI 专家提问：${quoted(query)}`,
      alone: false,
    };
  },
  pipeline({ all }) {
    // A job holds no more than these two.
    const { template_id, pipeline_config } = all;
    const pipeline = parsePipeline(paramsOf({ template_id, pipeline_config }));
    const params =
      pipeline.form === 'template' ? { template_id: pipeline.id } : { pipeline_config: pipeline };
    return {
      action: { type: 'pipeline', params },
      words: `触发：${describeEffects(pipelineEffects(pipeline))}`,
      alone: true,
    };
  },
  open_app({ text }) {
    const file = required(text('target'), '缺少目标路径');
    // One that may carry macros is only offered when the time comes.
    const words = MACRO_TYPES.has(typeOfFile(file)) ? '提醒你打开' : '打开';
    return {
      action: { type: 'open_app', params: { target: file } },
      words: `${words} ${quoted(file)}`,
      label: '打开文件',
      alone: true,
      file,
    };
  },
  custom_ipc({ text, record }) {
    const channel = text('channel') ?? 'scheduler:custom';
    if (!channel.startsWith('scheduler:')) throw new Error(`不允许的事件名称: ${channel}`);
    return {
      action: { type: 'custom_ipc', params: { channel, data: record('data') } },
      words: `发送内部事件 ${quoted(channel)}`,
      alone: true,
    };
  },
};

/** What the answer wants done when the job is due; nothing where it doesn't say. Read now: later nobody would see it fail. */
export function jobPlanOf(params: Params): JobPlan | undefined {
  const given = params.record('action');
  if (!given) return undefined;
  const { text, record } = paramsOf(given);
  const type = required(text('type'), '任务没有说明要做什么');
  const own = paramsOf(record('params'));
  const plan = required(lookUp(READERS, type), `未知的 action 类型: ${type}`)(own);
  if (!own.flag('watchChange')) return plan;
  const { action } = plan;
  return {
    ...plan,
    action: { ...action, params: { ...action.params, watchChange: true } },
    onChange: true,
  };
}
