import { storageRows } from '#bridge/storage.ts';
import { registerChannels } from '../../platform/register.ts';
import { isBoolean, isText, optional, withArgs } from '../../support/values/checked.ts';
import { readLedger, writeLedger } from './ledger-file.ts';

export { finishLedgerWrite } from './ledger-file.ts';

export const setupLedgerIPC = () =>
  registerChannels(storageRows.ledger, {
    'ledger:read': readLedger,
    'ledger:write': withArgs([isText, optional(isBoolean)], writeLedger),
  });
