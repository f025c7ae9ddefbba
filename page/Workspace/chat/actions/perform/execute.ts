import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { labelOf } from '../kinds.ts';
import { linesOf } from '../results/lines.ts';
import { paramsOf, required, type ActionCall, type ActionOutput } from './call.ts';
import { PERFORMERS } from './performers.ts';

interface Circumstances extends Pick<ActionCall, 'agentBaseUrl' | 'byItself' | 'report'> {
  input: ActionOutput | undefined;
}

/** Answers the action's output, or throws why it failed. Whether it may run is the caller's business. */
export async function executeLocalAction(
  action: LocalAction,
  { input, agentBaseUrl, byItself = false, report = () => undefined }: Partial<Circumstances> = {},
): Promise<unknown> {
  const { type, target, params, malformed } = action;
  const bridge = required(globalThis.zideverBridge, '桌面接口不可用（需在桌面端运行）');
  const perform = required(
    lookUp<(call: ActionCall) => unknown>(PERFORMERS, type),
    `未知操作类型: ${type || '（空）'}`,
  );
  if (malformed) throw new Error(`操作的 ${malformed} 格式不正确`);
  return perform({
    bridge,
    label: labelOf(action),
    target,
    params: paramsOf(params),
    input: input && { ...input, lines: linesOf(input.kind, input.output) },
    agentBaseUrl,
    byItself,
    report,
  });
}
