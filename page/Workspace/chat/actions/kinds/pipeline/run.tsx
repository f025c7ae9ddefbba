import type { PipelineResult, PipelineStepResult } from '#bridge/records/pipeline.ts';
import { pipelineLines } from '../../results/lines.ts';
import { PipelineResultCard } from '../../results/PipelineResultCard.tsx';
import { PartialFailure, type ActionCall } from '../define/call.ts';
import { kind } from '../define/kind.ts';
import { parsePipeline, pipelineEffects, type Pipeline } from './parse.ts';
import { settle } from './settle.ts';
import type { Step } from './steps.ts';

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
  const { bridge } = call;
  if (pipeline.form === 'files') return bridge.fileIntel.pipeline({ steps: pipeline.steps });
  const { name = '数据管道', steps, agentBaseUrl = call.agentBaseUrl } = pipeline;
  return followed(call, name, steps, () =>
    pipeline.form === 'template'
      ? bridge.dataPipeline.executeTemplate(pipeline.id, { agentBaseUrl, steps })
      : bridge.dataPipeline.execute({
          name,
          steps,
          agentBaseUrl,
          agentHeaders: pipeline.agentHeaders,
        }),
  );
}

export const pipeline = kind({
  level: 2,
  icon: '🔗',
  name: '运行数据管道',
  parse: ({ params }) => parsePipeline(params),
  settle,
  effects: pipelineEffects,
  async perform(given, call) {
    const result = await run(given, call);
    if (!result.success) throw new PartialFailure(result.error ?? '数据管道执行失败', result);
    return result;
  },
  lines: pipelineLines,
  card: (result) => <PipelineResultCard result={result} />,
});
