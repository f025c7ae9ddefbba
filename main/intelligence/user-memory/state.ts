import type { DatabaseAdapter } from '../../storage/database/database.ts';
import { mainPage } from '../../support/page-link.ts';

/** What the memory is given once the program has started; without a database it knows nothing. */
export let db: DatabaseAdapter | null = null;
export const setMemoryDb = (adapter: DatabaseAdapter | null): void => {
  db = adapter;
};

export const setMemoryMainWindow = mainPage.set;

/** Listings never fail: what can't be read is not known. */
export function listOrEmpty<Item>(read: (from: DatabaseAdapter) => Item[]): Item[] {
  try {
    return db ? read(db) : [];
  } catch {
    return [];
  }
}
