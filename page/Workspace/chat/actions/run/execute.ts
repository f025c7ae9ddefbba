import type { LocalAction } from '../../stores/records.ts';
import { handedOn } from '../results/content.ts';
import { linesOf } from '../results/lines.ts';
import type { ActionCall, ActionOutput } from '../kinds/define/call.ts';
import { required } from '../kinds/define/params.ts';
import { settledAction } from './read-action.ts';

interface Circumstances extends Pick<ActionCall, 'agentBaseUrl' | 'byItself' | 'report'> {
  input: ActionOutput | undefined;
}

/** Answers the action's output, or throws why it failed. Whether it may run is the caller's business. */
export async function executeLocalAction(
  action: LocalAction,
  { input, agentBaseUrl, byItself = false, report = () => undefined }: Partial<Circumstances> = {},
): Promise<unknown> {
  const bridge = required(globalThis.zideverBridge, '桌面接口不可用（需在桌面端运行）');
  const output = handedOn(input?.output);
  const lines = input && output === input.output ? linesOf(input.kind, output) : undefined;
  return settledAction(action).perform({
    bridge,
    input: input && { ...input, output, lines },
    agentBaseUrl,
    byItself,
    report,
  });
}
