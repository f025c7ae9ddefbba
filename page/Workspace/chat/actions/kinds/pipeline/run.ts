import type { PipelineResult, PipelineStepResult } from '#bridge/records/pipeline.ts';
import { chooseFolder, PartialFailure, type ActionCall } from '../define/call.ts';
import { kind } from '../define/kind.ts';
import { required } from '../define/params.ts';
import { parsePipeline, pipelineEffects, type Pipeline } from './parse.ts';
import type { Step } from './steps.ts';

const FOLDER_TITLE = '选择要处理的文件目录';
const READABLE = [
  { name: '表格与文档', extensions: ['xlsx', 'xls', 'csv', 'docx', 'doc', 'pdf', 'txt', 'md'] },
];
const NO_FILES = '用户取消文件选择';

/** The steps with what they lack: the user chooses it, for a template file by file, else as a folder. */
async function filledIn(
  { bridge }: ActionCall,
  steps: Step[],
  choosesFiles: boolean,
): Promise<Step[]> {
  const filled: Step[] = [];
  for (const step of steps) {
    if (step.type === 'read_dir' && !step.params.dirPath) {
      const dirPath = await chooseFolder(bridge, FOLDER_TITLE);
      filled.push({ ...step, params: { ...step.params, dirPath } });
    } else if (step.type === 'read' && step.params.files.length === 0) {
      if (choosesFiles) {
        const files = await bridge.openFile({ title: '选择要处理的文件', filters: READABLE });
        if (files.length === 0) throw new Error(NO_FILES);
        filled.push({ ...step, params: { ...step.params, files } });
      } else {
        const dirPath = required(await bridge.fileIntel.selectDir('选择包含文件的目录'), NO_FILES);
        const { maxChars } = step.params;
        const params = { dirPath, maxChars, fileTypes: undefined, maxFiles: undefined };
        filled.push({ type: 'read_dir', label: step.label, params });
      }
    } else filled.push(step);
  }
  return filled;
}

/** Shows the run as far as it is. Its events name no run: another one's are known by their steps. */
async function followed(
  { bridge, report }: ActionCall,
  name: string,
  steps: Step[],
  start: () => Promise<PipelineResult>,
): Promise<PipelineResult> {
  const stepResults: PipelineStepResult[] = [];
  const show = (): void =>
    report({
      name,
      totalSteps: steps.length,
      completedSteps: stepResults.filter(({ status }) => status === 'done').length,
      stepResults: Object.values(stepResults),
    });
  show();
  const stop = bridge.dataPipeline.onProgress((step) => {
    const own = steps[step.stepIndex];
    if (own?.label !== step.label || own.type !== step.type) return;
    stepResults[step.stepIndex] = step;
    show();
  });
  return start().finally(stop);
}

async function run(pipeline: Pipeline, call: ActionCall) {
  const { bridge, agentBaseUrl } = call;
  if (pipeline.form === 'files') return bridge.fileIntel.pipeline({ steps: pipeline.steps });
  const isTemplate = pipeline.form === 'template';
  const steps = await filledIn(call, pipeline.steps, isTemplate);
  const name = pipeline.name ?? '数据管道';
  return followed(call, name, steps, () =>
    isTemplate
      ? bridge.dataPipeline.executeTemplate(pipeline.id, { agentBaseUrl, steps })
      : bridge.dataPipeline.execute({ name, steps, agentBaseUrl }),
  );
}

export const pipeline = kind({
  level: 2,
  icon: '🔗',
  name: '运行数据管道',
  parse: ({ params }) => parsePipeline(params),
  effects: pipelineEffects,
  async perform(given, call) {
    const result = await run(given, call);
    if (!result.success) throw new PartialFailure(result.error ?? '数据管道执行失败', result);
    return result;
  },
});
