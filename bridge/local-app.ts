import { call, event, later, packed } from './contract.ts';

export const localAppRows = {
  localApp: {
    docgen: later(call('localApp:docgen')<(request: unknown) => unknown>()),
    open: later(call('localApp:open')<(request: unknown) => unknown>()),
    exec: later(call('localApp:exec')<(request: unknown) => unknown>()),
    detect: later(call('localApp:detect')<() => unknown>()),
    getExportsDir: later(call('localApp:getExportsDir')<() => unknown>()),
    listExports: later(call('localApp:listExports')<() => unknown>()),
    onNotify: event('localApp:notify')<unknown>(),
    fillTemplate: later(call('localApp:fillTemplate')<(request: unknown) => unknown>()),
    batchDocgen: later(call('localApp:batchDocgen')<(requests: unknown) => unknown>()),
    pipeline: later(call('localApp:pipeline')<(steps: unknown) => unknown>()),
    systemInfo: later(call('localApp:systemInfo')<() => unknown>()),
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
