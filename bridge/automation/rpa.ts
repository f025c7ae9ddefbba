import { call, event, later } from '../contract.ts';

export const rpaRows = {
  rpa: {
    detectPython: later(call('rpa:detectPython')<() => unknown>()),
    checkDeps: later(call('rpa:checkDeps')<() => unknown>()),
    installDeps: later(call('rpa:installDeps')<() => unknown>()),
    action: later(call('rpa:action')<(action: unknown) => unknown>()),
    workflow: later(call('rpa:workflow')<(workflow: unknown) => unknown>()),
    screenshot: later(call('rpa:screenshot')<() => unknown>()),
    status: later(call('rpa:status')<() => unknown>()),
    onStepCompleted: event('rpa:stepCompleted')<unknown>(),
    onRetrying: event('rpa:retrying')<unknown>(),
  },
};
