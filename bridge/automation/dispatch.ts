import { call, event } from '../contract.ts';

export interface DispatchConfig {
  /** The hub's socket; empty for none. */
  wsUrl: string;
  apiBaseUrl: string;
  authToken: string;
  pollIntervalMs: number;
  /** The first delay; it doubles with each attempt. */
  reconnectIntervalMs: number;
  maxReconnectAttempts: number;
  /** The hub hands over tasks for these kinds of agent; an empty list means all. */
  supportedAgents: string[];
}

export interface DispatchSendRequest {
  agentName: string;
  expertId?: string | undefined;
  prompt: string;
  notifyChannels?: string[] | undefined;
}

export interface DispatchRequest extends DispatchSendRequest {
  requestId: string;
  userId: string;
  /** Where the task was started; "zidever" on this machine. */
  source: string;
  notifyChannels: string[];
  createdAt: string;
}

export interface DispatchResult {
  requestId: string;
  status: 'completed' | 'failed';
  summary: string;
  deliverables: unknown[];
  error?: string;
  tokenCost: number;
  executedAt: string;
}

export type LinkStatus = 'disconnected' | 'connecting' | 'connected' | 'reconnecting';

export interface LinkState {
  status: LinkStatus;
  /** Without its socket the hub is asked for tasks every few seconds, and they run here all the same. */
  polling?: true;
}

export interface DispatchStatus extends LinkState {
  /** How many results are kept. */
  pendingCount: number;
  reconnectAttempts: number;
}

export interface DispatchStatusEvent extends LinkState {
  attempt?: number;
  maxAttempts?: number;
  nextRetryMs?: number;
}

type DispatchAuthErrorEvent = { code: number; reason: string };

export const dispatchRows = {
  dispatch: {
    configure:
      call('dispatch:configure')<
        (config: Partial<DispatchConfig>) => { success: true } & LinkState
      >(),
    status: call('dispatch:status')<() => DispatchStatus>(),
    /** Answers when the task has run, whatever came of it. */
    send: call('dispatch:send')<
      (request: DispatchSendRequest) => { success: true; requestId: string }
    >(),
    getResult: call('dispatch:getResult')<(requestId: string) => DispatchResult | null>(),
    listResults: call('dispatch:listResults')<(limit?: number) => DispatchResult[]>(),
    /** With `signedOut`, the token and the tasks under way end too. */
    disconnect: call('dispatch:disconnect')<(signedOut?: boolean) => { success: true }>(),
    onStatusChange: event('dispatch:statusChange')<DispatchStatusEvent>(),
    onRequestReceived: event('dispatch:requestReceived')<DispatchRequest>(),
    onResultReady: event('dispatch:resultReady')<DispatchResult>(),
    onAuthError: event('dispatch:authError')<DispatchAuthErrorEvent>(),
  },
};
