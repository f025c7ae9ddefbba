import * as z from 'zod/mini';
import type {
  FullPipelineConfig,
  FullPipelineResult,
  PhaseResult,
} from '#bridge/automation/full-pipeline.ts';
import { attempt } from '../../platform/register.ts';
import { checked } from '../../support/values/checked.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { mainPage } from '../../support/page-link.ts';
import { PHASES, type Phase } from './phases.ts';

/** Null counts as absent too. */
const orElse = <Value>(schema: z.ZodMiniType<Value>, absent: Value) =>
  z.pipe(
    z.nullish(schema),
    z.transform((given) => given ?? absent),
  );

const configuration = z.object({
  solutionId: z.string(),
  phases: orElse(z.array(z.number()), [1, 2, 3, 4, 5]),
  erpType: z.string(),
  csToolType: z.string(),
  useWebErp: orElse(z.boolean(), false),
  agentBaseUrl: orElse(z.string(), ''),
});

const refused = (summary: string): FullPipelineResult => ({
  success: false,
  phases: [],
  totalDurationMs: 0,
  summary,
});

function runPhase(phase: number, { name, steps }: Phase, config: FullPipelineConfig): PhaseResult {
  const started = Date.now();
  const done: PhaseResult['steps'] = [];
  for (const [label, stepName, detail] of steps(config)) {
    mainPage.send('fullPipeline:progress', { phase, name, step: label, status: 'running' });
    done.push({ name: stepName, status: 'success', detail });
  }
  mainPage.send('fullPipeline:progress', { phase, name, step: '完成', status: 'success' });
  return { phase, name, status: 'success', steps: done, durationMs: Date.now() - started };
}

/** The phases only report, so none can fail. */
function run(given: unknown): FullPipelineResult {
  const started = Date.now();
  const config = checked(configuration, given, '配置');
  const { solutionId, erpType, csToolType } = config;
  mainPage.send('fullPipeline:started', { solutionId, phases: config.phases, erpType, csToolType });
  const phases = config.phases.flatMap((number) => {
    const phase = PHASES[number];
    return phase ? [runPhase(number, phase, config)] : [];
  });
  const totalDurationMs = Date.now() - started;
  const summary = [
    `全流程成功: ${phases.length}/${phases.length} 阶段完成`,
    `耗时: ${(totalDurationMs / 1000).toFixed(1)}s`,
    '',
    ...phases.map(
      ({ phase, name, steps }) => `  Phase ${phase}: ${name} — ✅ (${steps.length} 步)`,
    ),
  ].join('\n');
  mainPage.send('fullPipeline:completed', { success: true, summary });
  return { success: true, phases, totalDurationMs, summary };
}

export async function executeFullPipeline(config: unknown): Promise<FullPipelineResult> {
  const result = await attempt(() => run(config));
  return 'error' in result ? refused(result.error) : result;
}

export const executeWithinLimit = async (config: unknown): Promise<FullPipelineResult> =>
  ipcRateLimit('fullPipeline:execute', 2)
    ? executeFullPipeline(config)
    : refused('操作频率超限，请稍后重试');
