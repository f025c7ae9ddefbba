import { shellRows, type ModuleFlag } from '#bridge/shell.ts';
import { registerChannels } from '../../platform/register.ts';
import { getAllFlags, getFlag, setFlag } from './flags.ts';

export const setupModuleFlagsIPC = () =>
  registerChannels(shellRows.moduleFlags, {
    'moduleFlags:getAll': getAllFlags,
    'moduleFlags:get': (key) => getFlag(key as ModuleFlag),
    'moduleFlags:set': (key, value) => {
      setFlag(key as ModuleFlag, value);
      return getAllFlags();
    },
  });
