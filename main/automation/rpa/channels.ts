/*
 * Registers the RPA channels and passes each call on to the module that does the work. Those
 * modules are loaded when a call first needs them; `stopRpa` reaches running scripts through the
 * signal in `state.ts` instead.
 */
import { rpaRows } from '#bridge/automation/rpa.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';
import { stopping } from './state.ts';

const libraries = () => import('./python/libraries.ts');
const actions = () => import('./actions.ts');
const workflows = () => import('./workflow.ts');

export const setRpaMainWindow = mainPage.set;
/**
 * Final for this process: an aborted controller cannot be reset, and `runPython` then throws
 * before it starts an interpreter.
 */
export const stopRpa = (): void => stopping.abort();

export const setupRpaBridgeIPC = () =>
  registerChannels(rpaRows, {
    'rpa:detectPython': noArgs(async () => (await libraries()).detectPython()),
    'rpa:checkDeps': noArgs(async () => (await libraries()).checkRpaDeps()),
    'rpa:installDeps': noArgs(async () => (await libraries()).installRpaDeps()),
    'rpa:action': withArgs([anything], async (action) =>
      (await actions()).executeSingleAction(action),
    ),
    'rpa:workflow': withArgs([anything], async (workflow) =>
      (await workflows()).executeWithinLimit(workflow),
    ),
    'rpa:screenshot': noArgs(async () => (await actions()).takeScreenshot()),
    'rpa:status': noArgs(async () => (await libraries()).getRpaStatus()),
  });
