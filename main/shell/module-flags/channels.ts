import { shellRows, type ModuleFlag } from '#bridge/shell.ts';
import { registerChannels } from '../../platform/register.ts';
import { isText, withArgs } from '../../support/values/checked.ts';
import { getAllFlags, getFlag, setFlag } from './flags.ts';

export const setupModuleFlagsIPC = () =>
  registerChannels(shellRows.moduleFlags, {
    'moduleFlags:getAll': getAllFlags,
    'moduleFlags:get': withArgs([isText], (key: string) => getFlag(key as ModuleFlag)),
    'moduleFlags:set': withArgs([isText], (key: string, value: unknown) => {
      setFlag(key as ModuleFlag, value);
      return getAllFlags();
    }),
  });
