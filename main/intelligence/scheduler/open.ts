import { resolve } from 'node:path';
import { isReadPathAllowed } from '../../support/guards.ts';
import { openDocument } from '../../support/programs/open-document.ts';

/** Nobody is asked when a job runs or a notice is clicked, so no program or script is started. */
export async function openUnattended(target: string | undefined, pressed: boolean): Promise<void> {
  if (!target) throw new Error('缺少目标路径');
  if (!isReadPathAllowed(target)) throw new Error('路径不在允许的目录中');
  await openDocument(resolve(target), pressed);
}
