import { fullPipelineRows } from '#bridge/automation/full-pipeline.ts';
import { registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isRecord } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';

const runs = () => import('./run.ts');

export const setFullPipelineMainWindow = mainPage.set;

export const setupFullPipelineIPC = () =>
  registerChannels(fullPipelineRows, {
    'fullPipeline:execute': withArgs([anything], async (config) =>
      (await runs()).executeWithinLimit(config),
    ),
    'fullPipeline:executePhase': withArgs([anything, anything], async (phase, config) =>
      (await runs()).executeFullPipeline({ ...(isRecord(config) && config), phases: [phase] }),
    ),
  });
