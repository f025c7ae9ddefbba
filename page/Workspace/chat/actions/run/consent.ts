import { anything, list, member, text } from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import type { LocalAction } from '../../stores/records.ts';
import { actionTypeName, effectiveLevel, labelOf } from '../kinds.ts';

const JOB_DEEDS = {
  open_app: { deed: '打开', objectKey: 'target' },
  pipeline: { deed: '触发数据管道', objectKey: 'template_id' },
  custom_ipc: { deed: '发送内部事件', objectKey: 'channel' },
};

/**
 * A text of the answer's. Line breaks and direction marks could make it pass for another, and a long one would push
 * the rest out of sight.
 */
function quoted(given: string, longest = 160): string {
  const signs = Array.from(given.replaceAll(/[\p{Cc}\p{Cf}\p{Zl}\p{Zp}]/gu, ' '));
  if (signs.length > longest) signs.splice(longest / 2, signs.length - longest, '…');
  return signs.join('');
}

/** What a job would do unattended, beyond a notice or a question. */
function jobRisks({ params }: LocalAction): string[] {
  const job = lookUp(JOB_DEEDS, member(text, 'action.type')(params));
  if (!job) return [];
  const object = member(text, `action.params.${job.objectKey}`)(params);
  return [`触发时自动${job.deed} ${quoted(object)}`.trim()];
}

const watchedFolder = ({ target, params }: LocalAction): string =>
  target || text(params?.['watch_path']);

const watchRisks = (action: LocalAction): string[] => [
  ...(watchedFolder(action) ? ['文件夹不存在时会新建'] : []),
  ...jobRisks(action),
];

/** The places that a pipeline names for its files, and the files that it would send without the user's picking them. */
function pipelineRisks({ params }: LocalAction): string[] {
  const steps = ['pipeline_config.steps', 'step_overrides', 'steps'].flatMap((key) =>
    list(anything, key)(params),
  );
  const places = ['params.outputDir', 'params.outputPath'].flatMap((key) =>
    steps.map(member(text, key)),
  );
  const asksAgent = steps.some((step) => member(text, 'type')(step).startsWith('ai_'));
  const sent = asksAgent ? steps.flatMap(list(text, 'params.files')) : [];
  const risks = [
    ...[...places, text(params?.['output_path'])]
      .filter(Boolean)
      .map((place) => `写入 ${quoted(place)}`),
    ...sent.map((file) => `把 ${quoted(file)} 的内容发送给 AI 专家`),
  ];
  return [...new Set(risks)];
}

const RISKS = { schedule: jobRisks, watch: watchRisks, pipeline: pipelineRisks };
const risksOf = (action: LocalAction): string[] => lookUp(RISKS, action.type)?.(action) ?? [];

export const needsConsent = (action: LocalAction): boolean =>
  effectiveLevel(action) >= 3 || risksOf(action).length > 0;

function objectOf(action: LocalAction): string {
  const { type, target = '', params } = action;
  if (type === 'watch') return quoted(watchedFolder(action));
  if (type !== 'docgen' && type !== 'file_write') return quoted(target);
  const name = quoted(text(params?.['title']), 40);
  return name ? `「${name}」到导出文件夹` : '到导出文件夹';
}

/** What the action really does: its label is the answer's own wording. */
export function describeAction(action: LocalAction): string {
  const deed = `${actionTypeName(action.type)} ${objectOf(action)}`.trim();
  return [deed, ...risksOf(action)].join('，');
}

export const askToRun = (actions: LocalAction[]): Promise<boolean> =>
  askToConfirm({
    title: actions.length > 1 ? `执行这 ${actions.length} 项操作？` : '执行这项操作？',
    points: actions.map((action) => `${quoted(labelOf(action), 30)}：${describeAction(action)}`),
    action: '确认执行',
  });
