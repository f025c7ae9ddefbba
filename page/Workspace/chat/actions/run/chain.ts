import { accountOf } from '#bridge/rules/account.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import type { LocalAction } from '../../stores/records.ts';
import { PartialFailure, WaitsForPress, type ActionOutput } from '../kinds/define/call.ts';
import { executeLocalAction } from './execute.ts';

interface LocalActionRunResult {
  /** The position in the answer's full list. */
  index: number;
  action: LocalAction;
  /** One that waits is left to the user's press. */
  status: 'running' | 'completed' | 'failed' | 'waiting';
  output?: unknown;
  error?: string;
}

interface Circumstances {
  /** The output of an action that was completed in another run. */
  earlierOutput?: (index: number) => unknown;
  agentBaseUrl?: string;
  byItself?: boolean;
}

/** One after the other. A failure ends its own action and those that depend on it, not the run. */
export async function runActionChain(
  actions: LocalAction[],
  positions = [...actions.keys()],
  onProgress?: (entry: LocalActionRunResult) => void,
  { earlierOutput, agentBaseUrl, byItself }: Circumstances = {},
): Promise<LocalActionRunResult[]> {
  const entries: LocalActionRunResult[] = [];
  const account = currentAccount();

  /** The next user's name and sign-in are not for what this one has begun. */
  async function checkUser(): Promise<void> {
    if (accountOf(useAuthStore.getState().user) === account) return;
    // One whose sign-in has expired is still known there.
    const user = await askBackEnd(({ session }) => session.get('auth_user'));
    if (accountOf(user) !== account) throw new Error('发起操作的用户已退出登录，操作未执行');
  }

  /** Without its input a step would make an empty document, and call that done. */
  function inputFor(index: number, from: number | undefined): ActionOutput | undefined {
    if (from === undefined) return undefined;
    const source = actions[from];
    if (from === index || !source) throw new Error(`所依赖的步骤 ${from + 1} 无效`);
    const earlier = entries.find((entry) => entry.index === from);
    const output = earlier?.status === 'completed' ? earlier.output : earlierOutput?.(from);
    if (earlier?.status === 'waiting') throw new WaitsForPress();
    if (output === undefined) throw new Error(`请先完成步骤 ${from + 1}`);
    return { kind: source.type, output };
  }

  for (const [index, action] of actions.entries()) {
    if (!positions.includes(index)) continue;
    let entry: LocalActionRunResult = { index, action, status: 'running' };
    onProgress?.(entry);
    try {
      await checkUser();
      const output = await executeLocalAction(action, {
        input: inputFor(index, action.depends_on),
        agentBaseUrl,
        byItself,
        report: (soFar) => onProgress?.({ index, action, status: 'running', output: soFar }),
      });
      entry = { ...entry, status: 'completed', output };
    } catch (failure) {
      entry = {
        ...entry,
        status: failure instanceof WaitsForPress ? 'waiting' : 'failed',
        error: failure instanceof Error ? failure.message : String(failure),
        ...(failure instanceof PartialFailure && { output: failure.output }),
      };
    }
    entries.push(entry);
    onProgress?.(entry);
  }
  return entries;
}
