import { erpSetupRows } from '#bridge/automation/erp-setup.ts';
import { attempt, registerChannels } from '../../platform/register.ts';
import { getConfigGuide, listErps } from './registry.ts';
import { page, stopping } from './state.ts';

const detection = () => import('./detect.ts');
const installation = () => import('./install.ts');

export const setErpSetupMainWindow = page.set;
export const stopErpSetup = (): void => stopping.abort();

export const setupErpAutoSetupIPC = () =>
  registerChannels(erpSetupRows, {
    'erpSetup:registry': listErps,
    'erpSetup:detect': async (id) => (await detection()).detect(id),
    'erpSetup:install': async (id, method) => (await installation()).installErp(id, method),
    'erpSetup:autoSetup': async (ids) => (await detection()).autoSetupAll(ids),
    'erpSetup:openWeb': (id) => attempt(async () => (await installation()).openWebVersion(id)),
    'erpSetup:getConfigGuide': getConfigGuide,
  });
