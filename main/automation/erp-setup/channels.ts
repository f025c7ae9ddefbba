import { erpSetupRows } from '#bridge/automation/erp-setup.ts';
import { attempting, noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';
import { getConfigGuide, listErps } from './registry.ts';
import { stopping } from './state.ts';

const detection = () => import('./detect.ts');
const installation = () => import('./install.ts');

export const setErpSetupMainWindow = mainPage.set;
export const stopErpSetup = (): void => stopping.abort();

export const setupErpAutoSetupIPC = () =>
  registerChannels(erpSetupRows, {
    'erpSetup:registry': noArgs(listErps),
    'erpSetup:detect': withArgs([anything], async (id) => (await detection()).detect(id)),
    'erpSetup:install': withArgs([anything, anything], async (id, method) =>
      (await installation()).installErp(id, method),
    ),
    'erpSetup:autoSetup': withArgs([anything], async (ids) =>
      (await detection()).autoSetupAll(ids),
    ),
    'erpSetup:openWeb': attempting([anything], async (id) =>
      (await installation()).openWebVersion(id),
    ),
    'erpSetup:getConfigGuide': withArgs([anything], getConfigGuide),
  });
