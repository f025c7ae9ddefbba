import type { DatabaseAdapter } from '../../storage/database/adapter.ts';
import { db, setDb } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';

export const setMemoryDb = setDb;

export const setMemoryMainWindow = mainPage.set;

/** Listings never fail: what can't be read is not known. */
export function listOrEmpty<Item>(read: (from: DatabaseAdapter) => Item[]): Item[] {
  try {
    return db ? read(db) : [];
  } catch {
    return [];
  }
}
