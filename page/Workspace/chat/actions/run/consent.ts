import { anything, list, member, text } from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import type { LocalAction } from '../../stores/records.ts';
import { actionTypeName, effectiveLevel, labelOf } from '../kinds.ts';

const HARMLESS_JOBS = ['', 'notify', 'agent_query'];
const JOB_DEEDS = { open_app: '打开', pipeline: '触发数据管道', custom_ipc: '发送内部事件' };

/** What a job would do unattended, beyond a notice or a question. */
function jobRisks({ params }: LocalAction): string[] {
  const type = member(text, 'action.type')(params);
  if (HARMLESS_JOBS.includes(type)) return [];
  const object = member(
    text,
    'target',
    'channel',
    'template_id',
  )(member(anything, 'action.params')(params));
  return [`触发时自动${lookUp(JOB_DEEDS, type) ?? `执行 ${type}`} ${object}`.trim()];
}

/** The places that a pipeline names for its files; without any they go to the exports folder. */
function pipelineRisks({ params }: LocalAction): string[] {
  const steps = ['pipeline_config.steps', 'step_overrides', 'steps'].flatMap((key) =>
    list(anything, key)(params),
  );
  const places = ['params.outputDir', 'params.outputPath'].flatMap((key) =>
    steps.map(member(text, key)),
  );
  return [...new Set([...places, text(params?.['output_path'])])]
    .filter(Boolean)
    .map((place) => `写入 ${place}`);
}

const RISKS = { schedule: jobRisks, watch: jobRisks, pipeline: pipelineRisks };
const risksOf = (action: LocalAction): string[] => lookUp(RISKS, action.type)?.(action) ?? [];

export const needsConsent = (action: LocalAction): boolean =>
  effectiveLevel(action) >= 3 || risksOf(action).length > 0;

function objectOf({ type, target, params }: LocalAction): string | undefined {
  if (type === 'watch') return target || text(params?.['watch_path']);
  if (type !== 'docgen' && type !== 'file_write') return target;
  const name = text(params?.['title']);
  return name ? `「${name}」到导出文件夹` : '到导出文件夹';
}

/** Line breaks and direction marks could make a text pass for another. */
const plain = (line: string): string => line.replaceAll(/[\p{Cc}\p{Cf}]/gu, ' ');

/** What the action really does: its label is the answer's own wording. */
export function describeAction(action: LocalAction): string {
  const deed = [actionTypeName(action.type), objectOf(action)].filter(Boolean).join(' ');
  return plain([deed, ...risksOf(action)].join('，'));
}

export const askToRun = (actions: LocalAction[]): Promise<boolean> =>
  askToConfirm({
    title: actions.length > 1 ? `执行这 ${actions.length} 项操作？` : '执行这项操作？',
    points: actions.map((action) => `${plain(labelOf(action))}：${describeAction(action)}`),
    action: '确认执行',
  });
