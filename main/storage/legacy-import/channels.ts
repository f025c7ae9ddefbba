import { storageRows } from '#bridge/storage.ts';
import { registerChannels } from '../../platform/register.ts';
import { detectAllLegacy } from './detect.ts';
import { migrate, migrationStatus } from './import.ts';

export { setMigrationDb } from './import.ts';

export const setupMigrationIPC = () =>
  registerChannels(storageRows.migration, {
    'migration:detect': detectAllLegacy,
    'migration:run': migrate,
    'migration:status': migrationStatus,
  });
