import { call, event } from '../contract.ts';

export interface ErpRegistryInfo {
  id: string;
  name: string;
  category: 'erp' | 'cs_tool';
  zone: 'safe' | 'readonly';
  webUrl?: string;
  downloadUrl: string;
  /** How to connect the tool once it is there. */
  configGuide: string;
}

export interface ErpDetection extends Pick<ErpRegistryInfo, 'id' | 'name' | 'webUrl' | 'zone'> {
  installed: boolean;
  running: boolean;
  webAvailable: boolean;
  installPath?: string;
}

export interface ErpSetupStep {
  step: number;
  totalSteps: number;
  action: string;
  status: 'running' | 'success' | 'failed';
  detail?: string;
  error?: string;
}

export interface ErpInstallResult {
  success: boolean;
  /** `existing`, `cancelled`, `web`, `none`, the method asked for, or `download` after a failed package. */
  method: string;
  message: string;
  steps: ErpSetupStep[];
}

export interface AutoSetupReport {
  detection: ErpDetection[];
  /** Neither installed nor to be had on the web. */
  needInstall: string[];
  message: string;
}

export interface ErpConfigGuide extends Pick<ErpRegistryInfo, 'id' | 'name' | 'zone'> {
  guide: string;
}

type Failed = { success: false; error: string };

export const erpSetupRows = {
  erpSetup: {
    registry: call('erpSetup:registry')<() => ErpRegistryInfo[]>(),
    detect: call('erpSetup:detect')<(erpId?: string) => ErpDetection | ErpDetection[] | Failed>(),
    install: call('erpSetup:install')<(erpId: string, method?: string) => ErpInstallResult>(),
    autoSetup: call('erpSetup:autoSetup')<(erpIds?: string[]) => AutoSetupReport>(),
    openWeb: call('erpSetup:openWeb')<(erpId: string) => { success: true; url: string } | Failed>(),
    getConfigGuide: call('erpSetup:getConfigGuide')<(erpId: string) => ErpConfigGuide | null>(),
    onStep: event('erpSetup:step')<ErpSetupStep>(),
  },
};
