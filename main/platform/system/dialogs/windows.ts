/*
 * Passes questions unchanged to the Windows helper, and its answers straight back.
 */
import { ask } from '../os/windows/helper.ts';
import type { Asker } from './asker.ts';

export const windows: Asker = {
  files: (question, to) => ask('files', question, to),
  message: (question, to) => ask('message', question, to),
};
