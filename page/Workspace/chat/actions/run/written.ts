import { storedRecord } from '#page/files/stored-record.ts';
import { isRecord, list, text } from '#page/service/requests/schema.ts';
import { onUserChange } from '#page/session/fresh-start.ts';
import { fileNameOf } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { directPath } from '../kinds/define/quoted.ts';
import { readAction, settledAction } from './read-action.ts';

/** The files that answers have made or would make, by name, each with what of the user's own has gone into it. */
export type Origins = Map<string, Set<string>>;

/** Those of this start by name, wherever they are since. Before that by their whole path: names come again over time. */
const written: Origins = new Map();

const kept = storedRecord<string[][]>({
  key: 'kiv-written-files',
  name: 'AI 写入文件的记录',
  schema: { parse: list(list(text)) },
  fallback: () => [],
});
const MOST_KEPT = 500;

/** What went into one account's files is told to no other. */
function recall(): void {
  written.clear();
  for (const [path = '', ...sources] of kept.read()) written.set(path, new Set(sources));
}
recall();
onUserChange(recall);

/** In the form in which systems compare paths. */
const comparable = (path: string): string =>
  directPath(path).replaceAll('\\', '/').normalize('NFC').toLowerCase();

/** Without the number that a taken name got. */
const nameOf = (path: string): string =>
  fileNameOf(comparable(path)).replace(/ \(\d+\)(?=\.\w+$|$)/, '');

const writtenFrom = (path: string): Set<string> | undefined =>
  written.get(nameOf(path)) ?? written.get(comparable(path));

function add(origins: Origins, path: string, sources: Iterable<string>): void {
  const name = nameOf(path);
  origins.set(name, new Set([...(origins.get(name) ?? []), ...sources]));
}

/** What of the user's own an action works on: what it reads, and what the steps before it have read. */
function sourcesOf(
  actions: LocalAction[],
  at: number | undefined,
  passed = new Set<number>(),
): string[] {
  const action = at === undefined ? undefined : actions[at];
  if (at === undefined || !action || passed.has(at)) return [];
  passed.add(at);
  const own = settledAction(action).effects.flatMap(({ source = [], file = '' }) => {
    // What a file was made from stands for it.
    const behind = writtenFrom(file);
    return behind?.size ? [...behind] : source;
  });
  return [...own, ...sourcesOf(actions, action.depends_on, passed)];
}

/** What these answers would write, if all their actions are run. */
export function originsIn(answers: LocalAction[][]): Origins {
  const origins: Origins = new Map();
  for (const actions of answers) {
    for (const [at, action] of actions.entries()) {
      for (const { kind, file } of readAction(action).effects)
        if (kind === 'write' && file) add(origins, file, sourcesOf(actions, at));
    }
  }
  return origins;
}

export const isAmong = (path: string, origins: Origins): boolean => origins.has(nameOf(path));

/** The files that an action has made. */
export function pathsIn(output: unknown): string[] {
  const { filePath, outputPath, outputFiles } = isRecord(output) ? output : {};
  const paths = [filePath, outputPath, outputFiles].flat();
  return [...new Set(paths.filter((path) => typeof path === 'string'))];
}

/** Remembers them, with what they were made from. What was only read stays the user's own. */
export function noteWritten(output: unknown, actions: LocalAction[], at: number): void {
  const writes = settledAction(actions[at]!).effects.some(({ kind }) => kind === 'write');
  const paths = writes ? pathsIn(output) : [];
  if (paths.length === 0) return;
  const sources = [...new Set(sourcesOf(actions, at))];
  for (const path of paths) add(written, path, sources);
  const news = paths.map((path) => [comparable(path), ...sources]);
  kept.write([...kept.read(), ...news].slice(-MOST_KEPT));
}

/**
 * What to say of a file that an answer has had made, or would have made by `planned`; nothing for the user's own. The way
 * to the exports can be written in many ways, but goes through them: of a former run's files nobody knows any more what
 * is in them.
 */
export function originOf(path: string, planned: Origins): string | undefined {
  const name = nameOf(path);
  const known = [writtenFrom(path), planned.get(name)].filter((sources) => sources !== undefined);
  const sources = new Set(known.flatMap((some) => [...some]));
  if (sources.size > 0) return `由 AI 写入，内容来自 ${[...sources].join('、')}`;
  if (known.length > 0) return '由 AI 写入';
  return /[/\\]exports[/\\]/i.test(path) ? '由 AI 写入，可能含有你的资料' : undefined;
}
