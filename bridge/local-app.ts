import { call, event, later, packed } from './contract.ts';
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

export const localAppRows = {
  localApp: {
    docgen: later(call('localApp:docgen')<(request: DocGenRequest) => DocGenResult>()),
    open: later(call('localApp:open')<(request: AppLaunchRequest) => CommandRunResult>()),
    exec: later(call('localApp:exec')<(request: CliExecRequest) => CommandRunResult>()),
    detect: later(call('localApp:detect')<() => DetectedApp[]>()),
    getExportsDir: later(call('localApp:getExportsDir')<() => string>()),
    listExports: later(call('localApp:listExports')<() => ExportFileInfo[]>()),
    onNotify: event('localApp:notify')<LocalAppNotice>(),
    fillTemplate: later(
      call('localApp:fillTemplate')<(request: FillTemplateRequest) => DocGenResult>(),
    ),
    batchDocgen: later(
      call('localApp:batchDocgen')<(requests: DocGenRequest[]) => BatchDocgenResult>(),
    ),
    pipeline: later(
      call('localApp:pipeline')<(steps: LocalPipelineStep[]) => LocalPipelineResult>(),
    ),
    systemInfo: later(call('localApp:systemInfo')<() => SystemInfo>()),
  },
  dataPipeline: {
    execute: later(call('dataPipeline:execute')<(config: unknown) => unknown>()),
    executeTemplate: later(
      packed(
        call('dataPipeline:executeTemplate')<(templateId: string, overrides: unknown) => unknown>(),
        (templateId: string, overrides: unknown = {}) => [templateId, overrides] as const,
      ),
    ),
    templates: later(call('dataPipeline:templates')<() => unknown>()),
    onProgress: event('dataPipeline:progress')<unknown>(),
  },
};
