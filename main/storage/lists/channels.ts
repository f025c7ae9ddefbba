/*
 * Keeps copies of the page's lists in the database, by name and optionally by account, and adds
 * the table they need at setup.
 */
import { storageRows } from '#bridge/storage.ts';
import { registerChannels, withArgs } from '../../platform/register.ts';
import { isText, optional } from '../../support/values/checked.ts';
import { addTable, getDb } from '../database/database.ts';
import { listCopies, readListCopy, writeListCopy } from '../tables/list-copies.ts';

export function setupListsIPC() {
  addTable(listCopies);
  return registerChannels(storageRows.lists, {
    'lists:read': withArgs([isText, optional(isText)], (name, account) => {
      // Asked for on each call, so a database opened after setup is used; without one the answer
      // is null.
      const db = getDb();
      return db && readListCopy(db, name, account);
    }),
    'lists:write': withArgs([isText, isText, optional(isText)], (name, json, account) => {
      const db = getDb();
      if (db) writeListCopy(db, name, json, account);
      // False tells the page that nothing was stored, for want of a database.
      return db !== null;
    }),
  });
}
