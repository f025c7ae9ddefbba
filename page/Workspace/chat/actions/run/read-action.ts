import type { ZideverBridge } from '#bridge/index.ts';
import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { describeEffects } from '../kinds/define/effects.ts';
import type { Kind, Reading } from '../kinds/define/kind.ts';
import { paramsOf } from '../kinds/define/params.ts';
import { quoted } from '../kinds/define/quoted.ts';
import { KINDS } from '../kinds/table.ts';

const UNKNOWN = { level: 2, icon: '⚡' };

const kindOf = (type: string) => lookUp<Kind>(KINDS, type);

export const actionTypeIcon = (type: string): string => (kindOf(type) ?? UNKNOWN).icon;

/** What can't be meant or has been given up: it says so, and fails when it is run. */
function refused(type: string, error: unknown): Reading {
  const kind = kindOf(type);
  const object = [kind?.name, quoted((error as Error).message)].filter(Boolean).join('：');
  return {
    level: (kind ?? UNKNOWN).level,
    effects: [{ kind: 'refused', object }],
    perform: () => {
      throw error;
    },
  };
}

function read({ type, label, target = '', params, depends_on, malformed }: LocalAction): Reading {
  const kind = kindOf(type);
  try {
    if (!kind) throw new Error(`未知操作类型: ${quoted(type) || '（空）'}`);
    if (malformed) throw new Error(`操作的 ${malformed} 格式不正确`);
    return kind.read({
      label: label || kind.name,
      target,
      params: paramsOf(params),
      dependsOn: depends_on,
    });
  } catch (error) {
    return refused(type, error);
  }
}

const known = new WeakMap<LocalAction, Reading>();

/** An action is read once: what its button and the question say is what is performed. */
export function readAction(action: LocalAction): Reading {
  const reading = known.get(action) ?? read(action);
  known.set(action, reading);
  return reading;
}

const settled = new WeakMap<LocalAction, Reading>();

/** Has the user choose what the answer left open. The question and the run then go by `settledAction`. */
export async function settleAction(action: LocalAction, bridge: ZideverBridge): Promise<void> {
  const reading = readAction(action);
  const choices = reading.settle?.(bridge) ?? Promise.resolve(reading);
  settled.set(action, await choices.catch((error: unknown) => refused(action.type, error)));
}

export const settledAction = (action: LocalAction): Reading =>
  settled.get(action) ?? readAction(action);

/** What it is called on the screen: by what it does, never by the answer's own words for that. */
export const titleOf = (action: LocalAction): string => describeEffects(readAction(action).effects);

/** What it is called once it is done: nothing may have been able to open its file. */
export const doneTitleOf = (action: LocalAction, output: unknown): string =>
  (output as { opened?: boolean } | undefined)?.opened === false
    ? describeEffects(readAction(action).effects.map((effect) => ({ ...effect, opens: false })))
    : titleOf(action);

/** An answer can raise the level of its action, never lower it. */
export const effectiveLevel = (action: LocalAction): number =>
  Math.max(readAction(action).level, action.security_level ?? 0);

export const isAutoExecutable = (action: LocalAction): boolean =>
  action.auto_execute === true && effectiveLevel(action) <= 1;
