/*
 * Runs the steps of a pipeline in order, handing the result of each to the next as the datum. A
 * config is checked first, or built from a template and its overrides; both ways meet in `start`,
 * which gives the run an abort controller of its own. Each step's progress goes to the main page,
 * while the shared `run` object gathers files and warnings for the final result.
 */
import * as z from 'zod/mini';
import type { PipelineResult, PipelineStepResult } from '#bridge/records/pipeline.ts';
import { errorMessage } from '../../support/error-message.ts';
import { answer, text } from '../../readers/requests.ts';
import { checkedText } from '../../support/values/checked.ts';
import { maybe } from '../../support/values/maybe.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { mainPage } from '../../support/page-link.ts';
import { summarizeOutput } from './datum.ts';
import { stepAiEach, stepAiProcess } from './steps/ask.ts';
import { stepGenerate, stepOpen } from './steps/generate.ts';
import { stepRead, stepReadDir } from './steps/read.ts';
import type { Run, Step } from './steps/step.ts';
import { stepTransform } from './steps/transform.ts';
import { getPipelineTemplates } from '#bridge/rules/pipeline-templates.ts';

const STEPS = new Map<string, Step>([
  ['read', stepRead],
  ['read_dir', stepReadDir],
  ['ai_process', stepAiProcess],
  ['ai_each', stepAiEach],
  ['transform', stepTransform],
  ['generate', stepGenerate],
  ['open', stepOpen],
]);

const stepList = z.array(
  z.object({ type: z.string(), label: text, params: maybe(z.record(z.string(), z.unknown())) }),
);
/**
 * Shared by both schemas, so a template's overrides meet the same checks as a full config. A
 * header name may hold only word characters, dots and hyphens: `X-Key` passes, a name with a space
 * or colon does not.
 */
const ofConfig = {
  name: text,
  agentBaseUrl: text,
  agentHeaders: maybe(z.record(z.string().check(z.regex(/^[\w.-]+$/)), z.string())),
};
const configSchema = z.object({ ...ofConfig, steps: stepList });
const overridesSchema = maybe(
  z.object({ ...ofConfig, steps: maybe(stepList), firstDirPath: text }),
);
type Config = z.infer<typeof configSchema>;

const notStarted = (name: string, error: string): PipelineResult => ({
  success: false,
  name,
  totalSteps: 0,
  completedSteps: 0,
  stepResults: [],
  outputFiles: [],
  totalDurationMs: 0,
  error,
});

/**
 * Asked in two ways: `needsAllRows` covers the whole run, `onlyTables` just the step that comes
 * next. With `flatten_tables` as the third of three steps, the first is true from the start, the
 * second only while step two runs.
 */
const mergesTables = ({ params }: Config['steps'][number]): boolean =>
  params?.['operation'] === 'flatten_tables';

/** The first step that fails ends the run. */
async function runSteps(config: Config, signal: AbortSignal): Promise<PipelineResult> {
  const began = Date.now();
  const { name = '', steps, agentBaseUrl, agentHeaders = {} } = config;
  const run: Run = {
    agentBaseUrl,
    agentHeaders,
    signal,
    needsAllRows: steps.some(mergesTables),
    outputFiles: [],
    warnings: [],
    filteredFailures: [],
  };
  const stepResults: PipelineStepResult[] = [];
  let datum: unknown;
  let error: string | undefined;

  for (const [stepIndex, { type, label = type, params = {} }] of steps.entries()) {
    const stepBegan = Date.now();
    const record: PipelineStepResult = { stepIndex, type, label, status: 'running' };
    // Changes the record that is already in `stepResults` and sends the page a copy of it. Steps
    // get this function too, so they can report while they work.
    const report = (changes?: Partial<PipelineStepResult>): void =>
      mainPage.send('dataPipeline:progress', { ...Object.assign(record, changes) });
    // Added before the step runs, so a step that fails is in the result as well. If the second of
    // three fails, there are two records, `completedSteps` is 1 and `totalSteps` 3.
    stepResults.push(record);
    report();
    try {
      // Inside the `try`, so that a stop between two steps becomes this step's error and the
      // caller still gets a result.
      signal.throwIfAborted();
      run.onlyTables = steps.slice(stepIndex + 1, stepIndex + 2).some(mergesTables);
      const step = STEPS.get(type);
      if (!step) throw new Error(`未知的步骤类型: ${type}`);
      datum = await step({ params, datum, run, record, report });
      report({
        status: 'done',
        output: summarizeOutput(datum),
        durationMs: Date.now() - stepBegan,
      });
    } catch (failure) {
      report({ status: 'error', error: errorMessage(failure), durationMs: Date.now() - stepBegan });
      // Reads the message that the report above has just put on the record, so it has to come
      // after it.
      error = `步骤 ${stepIndex + 1}（${label}）失败: ${record.error}`;
      break;
    }
  }
  return {
    success: !error,
    name,
    totalSteps: steps.length,
    completedSteps: stepResults.filter(({ status }) => status === 'done').length,
    stepResults,
    outputFiles: run.outputFiles,
    totalDurationMs: Date.now() - began,
    ...(run.warnings.length > 0 && { warnings: run.warnings }),
    ...(run.opened === false && { opened: run.opened }),
    ...(error && { error }),
  };
}

/**
 * One controller for each run that has not settled. `start` removes its own however the run ends,
 * so a stop reaches several runs at once and no finished ones.
 */
const underway = new Set<AbortController>();

function start(config: Config): Promise<PipelineResult> {
  const stop = new AbortController();
  underway.add(stop);
  return runSteps(config, stop.signal).finally(() => underway.delete(stop));
}

/** Agent calls are broken off and no further step starts. A file being read or made ends only with the workers. */
export function stopAllRuns(): void {
  for (const stop of underway) stop.abort(new Error('处理已中止'));
}

/** Takes a `PipelineConfig`. Whatever goes wrong is in the result. */
export const executePipeline = answer(configSchema, start, (error) => notStarted('', error));

export function executeTemplate(
  id: unknown,
  overrides: unknown,
): Promise<PipelineResult> | PipelineResult {
  const name = checkedText(id);
  const template = rowOf(getPipelineTemplates(), name);
  if (!template) return notStarted(name, `未知管道模板: ${name}`);
  const withOverrides = answer(
    overridesSchema,
    (given) => {
      // Steps that are given replace the template's as a whole. Parsing the template's makes new
      // objects, so the folder set below does not stay in the template for the next run.
      const steps = given?.steps ?? stepList.parse(template.steps);
      // Only the first `read_dir` without a folder gets `firstDirPath`; an empty path counts as
      // none, and a step that names its own folder keeps it.
      const first = steps.find(({ type, params }) => type === 'read_dir' && !params?.['dirPath']);
      if (first) first.params = { ...first.params, dirPath: given?.firstDirPath };
      return start({
        name: given?.name ?? template.name,
        steps,
        agentBaseUrl: given?.agentBaseUrl,
        agentHeaders: given?.agentHeaders,
      });
    },
    (error) => notStarted(template.name, error),
  );
  return withOverrides(overrides);
}
