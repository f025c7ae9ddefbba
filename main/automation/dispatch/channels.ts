import { dispatchRows } from '#bridge/automation/dispatch.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isText } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';

/** One promise for all calls, so that they take effect in the order in which they came. */
let loaded: Promise<typeof import('./dispatch.ts')> | undefined;
const dispatch = () => (loaded ??= import('./dispatch.ts'));

export const setDispatchMainWindow = mainPage.set;

async function disconnect(signedOut: unknown): Promise<{ success: true }> {
  (await loaded)?.disconnect(signedOut === true);
  return { success: true };
}

export const destroyDispatch = () => disconnect(true);

export const setupDispatchIPC = () =>
  registerChannels(dispatchRows, {
    'dispatch:configure': withArgs([anything], async (config) =>
      (await dispatch()).configure(config),
    ),
    'dispatch:status': noArgs(async () => (await dispatch()).status()),
    'dispatch:send': withArgs([anything], async (request) => (await dispatch()).send(request)),
    'dispatch:getResult': withArgs(
      [isText],
      async (requestId) => (await dispatch()).getResult(requestId),
      () => null,
    ),
    'dispatch:listResults': withArgs([anything], async (limit) =>
      (await dispatch()).listResults(limit),
    ),
    'dispatch:disconnect': withArgs([anything], disconnect),
  });
