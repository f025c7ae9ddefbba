/*
 * Passes on the shared database and page setters under scheduler names, holding no state itself.
 */
import { setDb } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';

export const setSchedulerDb = setDb;

export const setSchedulerMainWindow = mainPage.set;
