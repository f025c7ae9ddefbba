import { askToConfirm, type Question } from '#page/ui/overlays/ask-to-confirm.tsx';
import type { LocalAction } from '../../stores/records.ts';
import { effectiveLevel } from '../kinds.ts';
import { DEEDS, deedsOf, type Deed, type DeedKind } from './deeds.ts';
import { isWritten, nameOf } from './written.ts';

/** So much fits into the smallest window, whatever an answer writes: nothing has to be scrolled to. */
const MOST_LINES = 5;
const MOST_OBJECTS = 4;
const WEAK: DeedKind[] = ['read', 'other'];

/** The names of the files that these actions write, if they are run. */
export const filesOf = (actions: LocalAction[]): Set<string> =>
  new Set(
    actions
      .flatMap(deedsOf)
      .flatMap(({ kind, file }) => (kind === 'write' && file ? nameOf(file) : [])),
  );

/** `files` are those of all answers: one may write what another opens, sends or repeats. */
const deedsAmong = (actions: LocalAction[], files: Set<string>): Deed[] =>
  actions.flatMap(deedsOf).map((deed) => {
    const { kind, object, file = '' } = deed;
    if (kind === 'write' || !(files.has(nameOf(file)) || isWritten(file))) return deed;
    return { ...deed, object: `${object}（由 AI 写入）`, asks: true };
  });

export const needsConsent = (action: LocalAction, files = new Set<string>()): boolean =>
  effectiveLevel(action) >= 3 || deedsAmong([action], files).some(({ asks }) => asks);

/** The first few objects, those that the user is asked for in front, and how often or how many more. */
function objectsText(deeds: Deed[], most: number): string {
  const counts = new Map<string, number>();
  for (const { object } of deeds.toSorted((a, b) => Number(!a.asks) - Number(!b.asks)))
    counts.set(object, (counts.get(object) ?? 0) + 1);
  const shown = [...counts]
    .slice(0, most)
    .map(([object, count]) => (count > 1 ? `${object}（${count} 次）` : object));
  return shown.join('、') + (counts.size > most ? ` 等 ${counts.size} 项` : '');
}

const buttonText = ([first = '', second, ...more]: string[]): string => {
  if (!second) return first;
  return more.length > 0 ? `${first}、${second}等` : `${first}并${second}`;
};

/** The strongest deeds by name, the others by number. What only reads has a name only where there is nothing else. */
export function summarize(deeds: Deed[]): Pick<Question, 'points' | 'action'> {
  const kinds = (Object.keys(DEEDS) as DeedKind[])
    .map((kind) => ({ kind, own: deeds.filter((deed) => deed.kind === kind) }))
    .filter(({ own }) => own.length > 0);
  const strong = kinds.filter(({ kind }) => !WEAK.includes(kind)).slice(0, MOST_LINES);
  const named = strong.length > 0 ? strong : kinds;
  const most = Math.max(2, Math.floor(MOST_OBJECTS / named.length));
  const rest = kinds
    .filter((one) => !named.includes(one))
    .map(({ kind, own }) => `${DEEDS[kind]} ${own.length} 项`);
  return {
    points: [
      ...named.map(({ kind, own }) => ({ what: DEEDS[kind], of: objectsText(own, most) })),
      ...(rest.length > 0 ? [`另有${rest.join('、')}`] : []),
    ],
    action: buttonText(named.map(({ kind }) => DEEDS[kind])),
  };
}

export const askToRun = (actions: LocalAction[], files: Set<string>): Promise<boolean> =>
  askToConfirm({
    title: actions.length > 1 ? `执行这 ${actions.length} 项操作？` : '执行这项操作？',
    ...summarize(deedsAmong(actions, files)),
  });
