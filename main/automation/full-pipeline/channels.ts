import { fullPipelineRows } from '#bridge/automation/full-pipeline.ts';
import { registerChannels } from '../../platform/register.ts';
import { page } from './state.ts';

const runs = () => import('./run.ts');

export const setFullPipelineMainWindow = page.set;

export const setupFullPipelineIPC = () =>
  registerChannels(fullPipelineRows, {
    'fullPipeline:execute': async (config) => (await runs()).executeWithinLimit(config),
    'fullPipeline:executePhase': async (phase, config) =>
      (await runs()).executeFullPipeline({ ...config, phases: [phase] }),
  });
