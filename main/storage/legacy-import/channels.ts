/*
 * Lets the page look for data of older programs, take it over and ask what was taken over.
 */
import { storageRows } from '#bridge/storage.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, listOf, withMessage } from '../../support/values/checked.ts';
import { detectAllLegacy } from './detect.ts';
import { migrate, migrationStatus } from './import.ts';

export { setMigrationDb } from './import.ts';

/**
 * Only the list itself is checked; an entry that is neither an agent's id nor 'all' picks nothing.
 */
const isIds = withMessage(listOf(anything), 'agentIds 必须是列表');

export const setupMigrationIPC = () =>
  registerChannels(storageRows.migration, {
    'migration:detect': noArgs(detectAllLegacy),
    'migration:run': withArgs([isIds], migrate),
    'migration:status': noArgs(migrationStatus),
  });
