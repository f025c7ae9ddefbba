/*
 * Reads a data pipeline out of an action's parameters and describes what running it would do. A
 * pipeline comes in one of three forms: a known template, a configuration written in the answer,
 * or a list of file steps. parsePipeline settles the form and refuses an empty one.
 * pipelineEffects then turns each step into effects, where whether any step asks an agent decides
 * how all the reading steps are worded.
 */
import { usableFileName } from '#bridge/rules/file-name.ts';
import { getPipelineTemplates } from '#bridge/rules/pipeline-templates.ts';
import { firstCharacters, lookUp } from '#page/ui/format/index.ts';
import type { Effect } from '../define/effects.ts';
import { paramsOf, required, type Params } from '../define/params.ts';
import { quoted } from '../define/quoted.ts';
import { expertAt, expertOf, fileStepsOf, stepsOf, type FileStep, type Step } from './steps.ts';

const FOLDER_TEMPLATES = ['contract-review', 'invoice-summary', 'multi-file-merge'];

type Headers = Record<string, string>;

interface Asking {
  steps: Step[];
  /** Of the expert whom the answer names. */
  agentBaseUrl: string | undefined;
}

/**
 * form tells the three apart. The first two have typed steps and may name an expert, while file
 * steps carry an action instead of a type and go to no expert.
 */
export type Pipeline =
  | (Asking & { form: 'template'; id: string; name: string; isUsual: boolean })
  | (Asking & { form: 'config'; name: string | undefined; agentHeaders?: Headers | undefined })
  | { form: 'files'; steps: FileStep[] };

function templateOf(id: string, params: Params): Pipeline {
  const { name, steps: usual } = required(
    lookUp(getPipelineTemplates(), id),
    `未知管道模板: ${id}`,
  );
  // Overrides replace the template's steps as a whole and aren't merged with them. isUsual records
  // that none were given, and only then do the effects show the template's name.
  const own = params.records('step_overrides');
  const steps = stepsOf(own ?? usual);
  const first = steps.find(({ type }) => type === 'read_dir');
  // Here the user always chooses the folder.
  if (FOLDER_TEMPLATES.includes(id) && first?.type === 'read_dir') first.params.dirPath = undefined;
  return { form: 'template', id, name, isUsual: !own, steps, agentBaseUrl: expertOf(params) };
}

function read(params: Params): Pipeline {
  const config = params.record('pipeline_config');
  const template = params.text('template_id');
  // A configuration wins over a template id when both are given, and the file form is what is left
  // when neither is.
  if (config) {
    const own = paramsOf(config);
    const steps = stepsOf(own.records('steps') ?? []);
    // The expert named inside the configuration goes before the one beside it.
    const agentBaseUrl = expertOf(own) ?? expertOf(params);
    const agentHeaders = own.record('agentHeaders') as Headers | undefined;
    return { form: 'config', name: own.text('name'), steps, agentBaseUrl, agentHeaders };
  }
  if (template) return templateOf(template, params);
  const files = {
    inputFiles: params.texts('input_files') ?? [],
    outputPath: params.text('output_path'),
    outputFormat: params.text('output_format'),
  };
  return { form: 'files', steps: fileStepsOf(params.records('steps') ?? [], files) };
}

export function parsePipeline(params: Params): Pipeline {
  const pipeline = read(params);
  // Checked for all three forms, so code that takes a parsed pipeline can count on at least one
  // step.
  if (pipeline.steps.length === 0) throw new Error('管道没有任何步骤');
  return pipeline;
}

/** What is only read here, and what goes to the agent: each file and folder by its name. */
function contentEffects(step: Step | FileStep, isSent: boolean, experts: string): Effect[] {
  const reading = (name: string, asks: boolean, file?: string): Effect => ({
    ...(isSent
      ? { kind: 'send', object: name + experts }
      : { kind: 'read', object: `读取 ${name}` }),
    asks,
    source: name,
    ...(file !== undefined && { file }),
  });
  // Having the property is what counts, not its value.
  const isChosen = 'isChosen' in step;
  const files = 'files' in step.params ? step.params.files : undefined;
  // A folder named in the answer asks even when it is only read, unless it was chosen; one still
  // to be picked doesn't ask. Where the step lists files, each becomes an effect of its own that
  // asks, with the folder as its source.
  if ('type' in step && step.type === 'read_dir') {
    const { dirPath } = step.params;
    if (!dirPath) return [reading('所选文件夹中的文件', false)];
    const folder = `${quoted(dirPath)} 中的文件`;
    // One that the answer has chosen is the user's to open up.
    if (!files) return [reading(folder, !isChosen, dirPath)];
    return files.map((file) => ({ ...reading(quoted(file), true, file), source: folder }));
  }
  // An empty list stands for files the user has yet to pick, which differs from a step without
  // files: that one adds no effect below.
  if (files?.length === 0) return [reading('所选文件', false)];
  // Single files ask only if their content is sent and they weren't chosen; reading them here does
  // not.
  return (files ?? []).map((file) => reading(quoted(file), isSent && !isChosen, file));
}

function writeEffects(step: Step | FileStep, opens: boolean): Effect[] {
  // File steps are told by their action, and only a write has an effect here; of the typed steps,
  // only generate does.
  if ('action' in step) {
    if (step.action !== 'write') return [];
    const { outputPath: file } = step.params;
    return [{ kind: 'write', object: quoted(file), asks: true, file }];
  }
  if (step.type !== 'generate') return [];
  const { fileName, title = 'Kiv AI 分析报告', format, outputDir } = step.params;
  // Without a name of its own, the back end makes one of the title and the time.
  const file = usableFileName(fileName ?? `${firstCharacters(title, 10)}_日期时间`, format);
  // With no outputDir the file goes to the export folder and needs no question; a folder named in
  // the step makes the effect ask.
  const place = outputDir === undefined ? '导出文件夹' : ` ${quoted(outputDir)} `;
  const object = `「${quoted(file)}」到${place}`;
  return [{ kind: 'write', object, opens, asks: outputDir !== undefined, file }];
}

/**
 * The parameters of the steps that go to an agent. File steps have no type and add nothing, so
 * asksAgent is false for them.
 */
const askedIn = ({ steps }: Pipeline) =>
  steps.flatMap((step) =>
    'type' in step && (step.type === 'ai_process' || step.type === 'ai_each') ? step.params : [],
  );

export const asksAgent = (pipeline: Pipeline): boolean => askedIn(pipeline).length > 0;

/** By name where the answer names one; else the one who answered. */
function expertsIn(pipeline: Pipeline): string {
  if (pipeline.form === 'files') return '';
  // Each step's own address goes before the pipeline's. With steps at A, none and A in a pipeline
  // at B, the list is A, B, A, and the Set leaves A and B to be named once each.
  const addresses = askedIn(pipeline).map((own) => own.agentBaseUrl ?? pipeline.agentBaseUrl);
  // With no address at all, nobody is named.
  if (!addresses.some(Boolean)) return '';
  return `（交给${[...new Set(addresses.map(expertAt))].join('、')}）`;
}

export function pipelineEffects(pipeline: Pipeline): Effect[] {
  const { form, steps } = pipeline;
  // Any other name is the answer's own wording.
  const name = form === 'template' && pipeline.isUsual ? `「${pipeline.name}」` : '';
  const types = steps.map((step) => ('type' in step ? step.type : step.action));
  // Decided for the pipeline as a whole: a single asking step turns every reading into a sending,
  // wherever it stands in the order. In the same way one open step marks all generated files as
  // opened.
  const isSent = asksAgent(pipeline);
  const experts = expertsIn(pipeline);
  return [
    { kind: 'read', object: `运行数据管道${name}` },
    ...steps.flatMap((step) => [
      ...contentEffects(step, isSent, experts),
      ...writeEffects(step, types.includes('open')),
    ]),
  ];
}
