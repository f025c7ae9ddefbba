import type { DatabaseAdapter } from '../../storage/database/database.ts';
import { mainPage } from '../../support/page-link.ts';

/** Without a database the jobs run all the same, until the program ends. */
export let db: DatabaseAdapter | null = null;
export const setSchedulerDb = (adapter: DatabaseAdapter | null): void => {
  db = adapter;
};

export const setSchedulerMainWindow = mainPage.set;
