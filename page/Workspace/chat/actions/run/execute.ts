import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { handedOn } from '../results/content.ts';
import type { ActionCall, ActionOutput } from '../kinds/define/call.ts';
import { KINDS } from '../kinds/table.ts';
import { required } from '../kinds/define/params.ts';
import { settledAction } from './read-action.ts';

interface Circumstances extends Pick<ActionCall, 'agentBaseUrl' | 'byItself' | 'report'> {
  input: ActionOutput | undefined;
}

/** Nothing where the output is a text or a table. */
const linesOf = ({ kind, output }: ActionOutput): string[] | undefined =>
  (lookUp(KINDS, kind)?.lines as ((given: unknown) => string[]) | undefined)?.(output);

/** Answers the action's output, or throws why it failed. Whether it may run is the caller's business. */
export async function executeLocalAction(
  action: LocalAction,
  { input, agentBaseUrl, byItself = false, report = () => undefined }: Partial<Circumstances> = {},
): Promise<unknown> {
  const bridge = required(globalThis.zideverBridge, '桌面接口不可用（需在桌面端运行）');
  const output = handedOn(input?.output);
  const lines = input && output === input.output ? linesOf(input) : undefined;
  return settledAction(action).perform({
    bridge,
    input: input && { ...input, output, lines },
    agentBaseUrl,
    byItself,
    report,
  });
}
