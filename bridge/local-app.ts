/*
 * Ties the channel names of two groups, `localApp` and `dataPipeline`, to the types of what passes
 * through them: a `call` row carries a function's arguments and result, an `event` row the type of
 * its notice. The one piece of logic is the function given to `packed`, which turns a caller's
 * arguments into a tuple.
 */
import { call, event, packed } from './contract.ts';
import type {
  BatchDocgenResult,
  DocGenRequest,
  DocGenResult,
  ExportFileInfo,
  FillTemplateRequest,
} from './records/documents.ts';
import type {
  AppLaunchRequest,
  CliExecRequest,
  CommandRunResult,
  DetectedApp,
  LocalAppNotice,
  LocalPipelineResult,
  LocalPipelineStep,
  SystemInfo,
} from './records/local-app.ts';
import type {
  PipelineConfig,
  PipelineFolder,
  PipelineOverrides,
  PipelineResult,
  PipelineStepResult,
  PipelineTemplate,
} from './records/pipeline.ts';

/**
 * Key and channel need not agree: `onNotify` stands for `localApp:notify` and `onProgress` for
 * `dataPipeline:progress`, so renaming a key leaves its channel as it is. The packer of
 * `executeTemplate` fills in overrides that are left out: 'a' alone becomes ['a', {}].
 */
export const localAppRows = {
  localApp: {
    docgen: call('localApp:docgen')<(request: DocGenRequest) => DocGenResult>(),
    open: call('localApp:open')<(request: AppLaunchRequest) => CommandRunResult>(),
    exec: call('localApp:exec')<(request: CliExecRequest) => CommandRunResult>(),
    detect: call('localApp:detect')<() => DetectedApp[]>(),
    getExportsDir: call('localApp:getExportsDir')<() => string>(),
    listExports: call('localApp:listExports')<() => ExportFileInfo[]>(),
    onNotify: event('localApp:notify')<LocalAppNotice>(),
    fillTemplate: call('localApp:fillTemplate')<(request: FillTemplateRequest) => DocGenResult>(),
    batchDocgen: call('localApp:batchDocgen')<(requests: DocGenRequest[]) => BatchDocgenResult>(),
    pipeline: call('localApp:pipeline')<(steps: LocalPipelineStep[]) => LocalPipelineResult>(),
    systemInfo: call('localApp:systemInfo')<() => SystemInfo>(),
  },
  dataPipeline: {
    execute: call('dataPipeline:execute')<(config: PipelineConfig) => PipelineResult>(),
    executeTemplate: packed(
      call('dataPipeline:executeTemplate')<
        (templateId: string, overrides: PipelineOverrides) => PipelineResult
      >(),
      (templateId: string, overrides: PipelineOverrides = {}) => [templateId, overrides] as const,
    ),
    folderFiles: call('dataPipeline:folderFiles')<(folder: PipelineFolder) => string[]>(),
    templates: call('dataPipeline:templates')<() => Record<string, PipelineTemplate>>(),
    onProgress: event('dataPipeline:progress')<PipelineStepResult>(),
  },
};
