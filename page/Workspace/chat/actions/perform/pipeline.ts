import type { PipelineResult, PipelineStep, PipelineStepResult } from '#bridge/records/pipeline.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { chooseFolder, paramsOf, PartialFailure, required, type ActionCall } from './call.ts';

const FOLDER_TITLE = '选择要处理的文件目录';
const FOLDER_TEMPLATES = ['contract-review', 'invoice-summary', 'multi-file-merge'];
const READABLE = [
  { name: '表格与文档', extensions: ['xlsx', 'xls', 'csv', 'docx', 'doc', 'pdf', 'txt', 'md'] },
];
const NO_STEPS = '管道没有任何步骤';
const NO_FILES = '用户取消文件选择';

type Step = Required<PipelineStep>;

/** Without the agent that a step may name: files go to the one who answered, and nowhere else. */
const stepsOf = (given: object[]): Step[] =>
  given.map((step) => {
    const { text, record } = paramsOf({ ...step });
    const { agentBaseUrl: _named, ...params } = record('params') ?? {};
    const type = required(text('type'), '管道步骤缺少 type');
    return { type, label: text('label') ?? type, params };
  });

const lacksFiles = ({ type, params }: Step): boolean =>
  type === 'read' && !paramsOf(params).texts('files')?.length;

/** Shows the run as far as it is. Its events name no run: another one's are known by their steps. */
async function followed(
  { bridge, report }: ActionCall,
  name: string,
  steps: Step[],
  run: () => Promise<PipelineResult>,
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
  return run().finally(stop);
}

async function runTemplate(call: ActionCall, id: string) {
  const { bridge, params, agentBaseUrl } = call;
  const template = lookUp(await bridge.dataPipeline.templates(), id);
  const given = params.records('step_overrides') ?? template?.steps;
  const steps = given && stepsOf(given);
  const folderStep =
    FOLDER_TEMPLATES.includes(id) && steps?.find(({ type }) => type === 'read_dir');
  if (folderStep) folderStep.params['dirPath'] = await chooseFolder(bridge, FOLDER_TITLE);
  for (const step of steps?.filter(lacksFiles) ?? []) {
    const files = await bridge.openFile({ title: '选择要处理的文件', filters: READABLE });
    if (files.length === 0) throw new Error(NO_FILES);
    step.params['files'] = files;
  }
  return followed(call, template?.name ?? id, steps ?? [], () =>
    bridge.dataPipeline.executeTemplate(id, { agentBaseUrl, steps }),
  );
}

async function runConfig(call: ActionCall, config: Record<string, unknown>) {
  const { bridge, label, agentBaseUrl } = call;
  const { text, records } = paramsOf(config);
  const steps = stepsOf(records('steps') ?? []);
  if (steps.length === 0) throw new Error(NO_STEPS);
  for (const step of steps) {
    if (step.type === 'read_dir' && !step.params['dirPath']) {
      step.params['dirPath'] = await chooseFolder(bridge, FOLDER_TITLE);
    } else if (lacksFiles(step)) {
      const dirPath = required(await bridge.fileIntel.selectDir('选择包含文件的目录'), NO_FILES);
      step.type = 'read_dir';
      step.params = { ...step.params, files: [], dirPath };
    }
  }
  const name = text('name') ?? label;
  return followed(call, name, steps, () =>
    bridge.dataPipeline.execute({ name, steps, agentBaseUrl }),
  );
}

const runFileSteps = ({ bridge, params }: ActionCall) =>
  bridge.fileIntel.pipeline({
    steps: (params.records('steps') ?? []).map(paramsOf).map(({ text, record }) => ({
      action: required(text('action'), '管道步骤缺少 action'),
      params: record('params') ?? {},
    })),
    inputFiles: params.texts('input_files'),
    outputFormat: params.text('output_format') ?? 'xlsx',
    outputPath: params.text('output_path'),
  });

function start(call: ActionCall) {
  const config = call.params.record('pipeline_config');
  if (config) return runConfig(call, config);
  const template = call.params.text('template_id');
  return template ? runTemplate(call, template) : runFileSteps(call);
}

export async function runPipeline(call: ActionCall) {
  const result = await start(call);
  if (result.success && result.totalSteps === 0) throw new Error(NO_STEPS);
  if (!result.success) throw new PartialFailure(result.error ?? '数据管道执行失败', result);
  return result;
}
