import { askToConfirm, type Question } from '#page/ui/overlays/ask-to-confirm.tsx';
import type { LocalAction } from '../../stores/records.ts';
import { EFFECTS, objectOf, type Effect, type EffectKind } from '../kinds/define/effects.ts';
import { effectiveLevel, isAutoExecutable, settledAction } from './read-action.ts';
import { isAmong, originOf, type Origins } from './written.ts';

/** An effect on a file that an answer has had made, or would have made. */
interface Traced extends Effect {
  isOnWritten?: boolean;
}

/** `planned` is what all answers would write: one may write what another opens, sends or repeats. */
const effectsOf = (actions: LocalAction[], planned: Origins): Traced[] =>
  actions
    .flatMap((action) => settledAction(action).effects)
    .map((effect) => {
      const { kind, object, file = '' } = effect;
      const origin = kind === 'write' || kind === 'read' ? undefined : originOf(file, planned);
      return origin === undefined
        ? effect
        : {
            ...effect,
            object: `${object}（${origin}）`,
            isOnWritten: true,
            // Only what runs nothing is opened: the press was enough.
            asks: effect.asks || kind !== 'open',
          };
    });

/** More new documents and windows at once are no ordinary result. */
const A_HANDFUL = 5;
const FILLS_THE_SCREEN: EffectKind[] = ['write', 'open', 'browse'];

/** Whether one of them needs a yes, alone or together with the others. */
export function needConsent(actions: LocalAction[], planned: Origins = new Map()): boolean {
  const effects = effectsOf(actions, planned);
  return (
    actions.some((action) => effectiveLevel(action) >= 3) ||
    effects.some(({ asks }) => asks) ||
    effects.filter(({ kind }) => FILLS_THE_SCREEN.includes(kind)).length > A_HANDFUL
  );
}

/** `own` is what its answer writes: that may be shown as it is by the writing itself. */
export const runsByItself = (action: LocalAction, planned: Origins, own: Origins): boolean =>
  isAutoExecutable(action) &&
  !effectsOf([action], planned).some(
    ({ asks, isOnWritten, file = '' }) => asks || (isOnWritten && !isAmong(file, own)),
  );

/** Each object by its name, those that the user is asked for in front, and how often. */
function objectsOf(effects: Effect[]): string[] {
  const counts = new Map<string, number>();
  const sorted = effects.toSorted((a, b) => Number(!a.asks) - Number(!b.asks));
  for (const object of sorted.map(objectOf)) counts.set(object, (counts.get(object) ?? 0) + 1);
  return [...counts].map(([object, count]) => (count > 1 ? `${object}（${count} 次）` : object));
}

const buttonText = ([first = '', second, ...more]: string[]): string => {
  if (!second) return first;
  return more.length > 0 ? `${first}、${second}等` : `${first}并${second}`;
};

/** Everything by name, the strongest first. What only reads or can't be done gives the button no name. */
export function summarize(effects: Effect[]): Pick<Question, 'points' | 'action'> {
  const kinds = (Object.keys(EFFECTS) as EffectKind[]).filter((kind) =>
    effects.some((effect) => effect.kind === kind),
  );
  const strong = kinds.filter((kind) => kind !== 'read' && kind !== 'refused');
  return {
    points: kinds.map((kind) => ({
      what: EFFECTS[kind],
      of: objectsOf(effects.filter((effect) => effect.kind === kind)),
    })),
    action: buttonText((strong.length > 0 ? strong : kinds).map((kind) => EFFECTS[kind])),
  };
}

export const askToRun = (actions: LocalAction[], planned: Origins): Promise<boolean> =>
  askToConfirm({
    title: actions.length > 1 ? `执行这 ${actions.length} 项操作？` : '执行这项操作？',
    ...summarize(effectsOf(actions, planned)),
  });
