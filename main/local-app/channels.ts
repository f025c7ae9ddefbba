import { localAppRows } from '#bridge/local-app.ts';
import { registerChannels } from '../platform/register.ts';
import { notices } from './confirm.ts';

export const setMainWindow = notices.set;

const documents = () => import('./files/documents.ts');
const folder = () => import('./files/exports-folder.ts');

export const setupLocalAppBridgeIPC = () =>
  registerChannels(localAppRows.localApp, {
    'localApp:docgen': async (request) => (await documents()).handleDocGen(request),
    'localApp:open': async (request) => (await import('./launch.ts')).handleAppLaunch(request),
    'localApp:exec': async (request) =>
      (await import('./commands/requests.ts')).handleCliExec(request),
    'localApp:detect': async () => (await import('./apps/detect.ts')).detectInstalledApps(),
    'localApp:getExportsDir': async () => (await folder()).getExportsDir(),
    'localApp:listExports': async () => (await folder()).listExports(),
    'localApp:batchDocgen': async (requests) => (await documents()).batchDocGen(requests),
    'localApp:fillTemplate': async (request) => (await documents()).fillTemplate(request),
    'localApp:pipeline': async (steps) => (await import('./files/steps.ts')).runFileSteps(steps),
    'localApp:systemInfo': async () => (await import('./system-info.ts')).systemInfo(),
  });

export const stopLocalCommands = async (): Promise<void> =>
  (await import('./commands/run.ts')).stopCommands();
