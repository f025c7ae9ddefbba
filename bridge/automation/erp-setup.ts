import { call, event, later } from '../contract.ts';

export const erpSetupRows = {
  erpSetup: {
    registry: later(call('erpSetup:registry')<() => unknown>()),
    detect: later(call('erpSetup:detect')<(erpId: string) => unknown>()),
    install: later(call('erpSetup:install')<(erpId: string, method?: string) => unknown>()),
    autoSetup: later(call('erpSetup:autoSetup')<(erpIds?: string[]) => unknown>()),
    openWeb: later(call('erpSetup:openWeb')<(erpId: string) => unknown>()),
    getConfigGuide: later(call('erpSetup:getConfigGuide')<(erpId: string) => unknown>()),
    onStep: event('erpSetup:step')<unknown>(),
  },
};
