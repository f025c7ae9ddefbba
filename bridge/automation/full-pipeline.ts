import { call, event, later } from '../contract.ts';

export const fullPipelineRows = {
  fullPipeline: {
    execute: later(call('fullPipeline:execute')<(config: unknown) => unknown>()),
    executePhase: later(
      call('fullPipeline:executePhase')<(phaseNum: number, config: unknown) => unknown>(),
    ),
    onProgress: event('fullPipeline:progress')<unknown>(),
    onStarted: event('fullPipeline:started')<unknown>(),
    onCompleted: event('fullPipeline:completed')<unknown>(),
  },
};
