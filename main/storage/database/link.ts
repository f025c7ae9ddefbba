import type { DatabaseAdapter } from './adapter.ts';

/** What every component works on. Null before it is open, and where it can't be opened: then they do without. */
export let db: DatabaseAdapter | null = null;

export const setDb = (adapter: DatabaseAdapter | null): void => {
  db = adapter;
};
