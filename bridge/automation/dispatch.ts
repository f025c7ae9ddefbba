import { call, event, later } from '../contract.ts';

export const dispatchRows = {
  dispatch: {
    configure: later(call('dispatch:configure')<(config: unknown) => unknown>()),
    status: later(call('dispatch:status')<() => unknown>()),
    send: later(call('dispatch:send')<(request: unknown) => unknown>()),
    getResult: later(call('dispatch:getResult')<(requestId: string) => unknown>()),
    listResults: later(call('dispatch:listResults')<(limit?: number) => unknown>()),
    disconnect: later(call('dispatch:disconnect')<() => unknown>()),
    onStatusChange: event('dispatch:statusChange')<unknown>(),
    onRequestReceived: event('dispatch:requestReceived')<unknown>(),
    onResultReady: event('dispatch:resultReady')<unknown>(),
  },
};
