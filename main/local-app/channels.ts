/*
 * Connects the local-app channels of the bridge to the functions that answer them. Each handler
 * loads its module with a dynamic import when it is called, so registering the channels doesn't
 * load them by itself. Requests are passed on as they came, and a handler such as `handleCliExec`
 * checks the shape itself.
 */
import { localAppRows } from '#bridge/local-app.ts';
import { noArgs, registerChannels, withArgs } from '../platform/register.ts';
import { anything } from '../support/values/checked.ts';
import { mainPage } from '../support/page-link.ts';

export const setMainWindow = mainPage.set;

const documents = () => import('./files/documents.ts');
const folder = () => import('./files/exports-folder.ts');

export const setupLocalAppBridgeIPC = () =>
  registerChannels(localAppRows.localApp, {
    'localApp:docgen': withArgs([anything], async (request) =>
      (await documents()).handleDocGen(request),
    ),
    'localApp:open': withArgs([anything], async (request) =>
      (await import('./launch.ts')).handleAppLaunch(request),
    ),
    'localApp:exec': withArgs([anything], async (request) =>
      (await import('./commands/requests.ts')).handleCliExec(request),
    ),
    'localApp:detect': noArgs(async () => (await import('./apps/detect.ts')).detectInstalledApps()),
    'localApp:getExportsDir': noArgs(async () => (await folder()).getExportsDir()),
    'localApp:listExports': noArgs(async () => (await folder()).listExports()),
    'localApp:batchDocgen': withArgs([anything], async (requests) =>
      (await documents()).batchDocGen(requests),
    ),
    'localApp:fillTemplate': withArgs([anything], async (request) =>
      (await documents()).fillTemplate(request),
    ),
    'localApp:pipeline': withArgs([anything], async (steps) =>
      (await import('./files/steps.ts')).runFileSteps(steps),
    ),
    'localApp:systemInfo': noArgs(async () => (await import('./system-info.ts')).systemInfo()),
  });

/**
 * Aborts the one signal that all commands with a time limit share. The abort can't be taken back,
 * so this belongs at the end of the program: a command started later gets a signal that has
 * already fired.
 */
export const stopLocalCommands = async (): Promise<void> =>
  (await import('./commands/run.ts')).stopCommands();
