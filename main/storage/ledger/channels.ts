/*
 * Offers reading and writing the ledger to the page, with the arguments checked before any file is
 * touched, and passes on the wait for the last write.
 */
import { storageRows } from '#bridge/storage.ts';
import { registerChannels, withArgs } from '../../platform/register.ts';
import { isBoolean, isText, optional } from '../../support/values/checked.ts';
import { readLedger, writeLedger } from './ledger-file.ts';

export { finishLedgerWrite } from './ledger-file.ts';

export const setupLedgerIPC = () =>
  registerChannels(storageRows.ledger, {
    'ledger:read': withArgs([optional(isText)], readLedger),
    'ledger:write': withArgs([isText, optional(isBoolean), optional(isText)], writeLedger),
  });
