import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** What the service remembers: named collections of plain records, in memory or also in a file. */
export interface Store {
  /** The collection itself: change it in place, `save` does the rest. */
  of<T>(name: string): Record<string, T>;
  /** Of the collections that there are. */
  names(): string[];
  save(): void;
}

type Collections = Record<string, Record<string, unknown>>;

export function makeStore(dir?: string): Store {
  const file = dir && join(dir, 'service.json');
  const collections = file ? load(file) : {};
  let saved = '';
  return {
    of<T>(name: string) {
      return (collections[name] ??= bare()) as Record<string, T>;
    },
    names: () => Object.keys(collections),
    save() {
      if (!file) return;
      const text = JSON.stringify(collections, null, 1);
      if (text === saved) return;
      mkdirSync(dir, { recursive: true });
      writeFileSync(`${file}.new`, text, { mode: 0o600 });
      renameSync(`${file}.new`, file);
      saved = text;
    },
  };
}

/** Keys come from requests: without a prototype, no name is special. */
const bare = () => Object.create(null) as Record<string, unknown>;

function load(file: string): Collections {
  let read: Collections;
  try {
    read = JSON.parse(readFileSync(file, 'utf8')) as Collections;
  } catch (error) {
    // A damaged file means signing in again, no more: the service holds nothing that can't be had anew.
    if ((error as NodeJS.ErrnoException).code !== 'ENOENT')
      console.error('Starting afresh:', error);
    return {};
  }
  return Object.fromEntries(
    Object.entries(read).map(([name, records]) => [name, Object.assign(bare(), records)]),
  );
}
