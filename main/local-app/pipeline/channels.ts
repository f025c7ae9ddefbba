/*
 * Registers the data pipeline's IPC channels, and imports the engine, the folder reader and the
 * templates only once a call needs them. The engine's promise is kept in `loading`, so executions
 * share one module and its set of runs, and a stop can reach them when a user leaves.
 */
import { localAppRows } from '#bridge/local-app.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { onUserLeft } from '../../storage/session/account.ts';
import { anything } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';

export const setPipelineMainWindow = mainPage.set;

let loading: Promise<typeof import('./engine.ts')> | undefined;
const engine = () => (loading ??= import('./engine.ts'));

export async function stopPipelines(): Promise<void> {
  // While `loading` is unset no run can have started, so a stop does not import the engine just
  // for this.
  (await loading)?.stopAllRuns();
}

// What is left of their files would go out under the next user's name.
onUserLeft(() => void stopPipelines());

export const setupDataPipelineIPC = () =>
  registerChannels(localAppRows.dataPipeline, {
    'dataPipeline:execute': withArgs([anything], async (config) =>
      (await engine()).executePipeline(config),
    ),
    'dataPipeline:executeTemplate': withArgs([anything, anything], async (id, overrides) =>
      (await engine()).executeTemplate(id, overrides),
    ),
    'dataPipeline:folderFiles': withArgs([anything], async (folder) =>
      (await import('./steps/read.ts')).folderFiles(folder),
    ),
    'dataPipeline:templates': noArgs(async () =>
      (await import('#bridge/rules/pipeline-templates.ts')).getPipelineTemplates(),
    ),
  });
