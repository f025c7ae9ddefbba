/*
 * Connects the page's flag channels to the flag store. Reads show the flags as kept, also while
 * the user is signed out; getFlag is what takes that into account.
 */
import { shellRows } from '#bridge/shell.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isText } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { getAllFlags, isFlag, setFlag } from './flags.ts';

export const setupModuleFlagsIPC = () =>
  registerChannels(shellRows.moduleFlags, {
    'moduleFlags:getAll': noArgs(getAllFlags),
    'moduleFlags:get': withArgs([isText], (key) => rowOf(getAllFlags(), key)),
    'moduleFlags:set': withArgs([isText, anything], (key, value) => {
      // An unknown key changes nothing and is still answered with the present flags.
      if (isFlag(key)) setFlag(key, value);
      return getAllFlags();
    }),
  });
