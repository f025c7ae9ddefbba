import { rpaRows } from '#bridge/automation/rpa.ts';
import { registerChannels } from '../../platform/register.ts';
import { page, stopping } from './state.ts';

const libraries = () => import('./python/libraries.ts');
const actions = () => import('./actions.ts');
const workflows = () => import('./workflow.ts');

export const setRpaMainWindow = page.set;
export const stopRpa = (): void => stopping.abort();

export const setupRpaBridgeIPC = () =>
  registerChannels(rpaRows, {
    'rpa:detectPython': async () => (await libraries()).detectPython(),
    'rpa:checkDeps': async () => (await libraries()).checkRpaDeps(),
    'rpa:installDeps': async () => (await libraries()).installRpaDeps(),
    'rpa:action': async (action) => (await actions()).executeSingleAction(action),
    'rpa:workflow': async (workflow) => (await workflows()).executeWithinLimit(workflow),
    'rpa:screenshot': async () => (await actions()).takeScreenshot(),
    'rpa:status': async () => (await libraries()).getRpaStatus(),
  });
