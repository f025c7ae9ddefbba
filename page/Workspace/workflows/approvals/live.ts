import { hasZideverBridge } from '#page/service/bridge.ts';
import { member, text } from '#page/service/requests/schema.ts';
import { openSocket } from '#page/service/streams/socket.ts';
import { agentKinds, ApprovalsStore } from './store.ts';

const POLL_MS = 30_000;
/** A socket that says nothing may have died in the night, though it still counts as open. */
const SILENT_MS = 120_000;

const messageType = member(text, 'type');

/** The work screen and the panel share one socket: it closes when the last of them has left. */
let users = 0;
let closeSocket: (() => void) | undefined;
let poll: ReturnType<typeof setInterval> | undefined;

/** The service has no live updates for this solution; they are tried again with the next. */
let liveDisabled = false;

const refresh = (): Promise<void> => ApprovalsStore.getState().refresh();

function disconnect(): void {
  closeSocket?.();
  closeSocket = undefined;
  ApprovalsStore.setState({ wsConnected: false });
}

function connectApprovalsSocket(): void {
  if (closeSocket || liveDisabled || users === 0) return;
  if (!hasZideverBridge() || agentKinds().length === 0) return;
  // The socket knows no user, so a message is no more than a reason to ask.
  closeSocket = openSocket('/ws/governance/approvals', {
    schema: messageType,
    reconnectLimit: 0,
    onMessage: (type) => {
      if (type === 'approval_update') void refresh();
    },
    onConnectionChange: (connected) => {
      if (connected) {
        ApprovalsStore.setState({ wsConnected: true });
        return;
      }
      liveDisabled = !ApprovalsStore.getState().wsConnected;
      disconnect();
    },
  });
}

function stopApprovalsLive(): void {
  users -= 1;
  if (users > 0) return;
  clearInterval(poll);
  disconnect();
}

/** Keeps the list fresh, by the socket or else by polling, until the returned function is called. */
export function watchApprovals(): () => void {
  users += 1;
  if (users === 1) {
    poll = setInterval(() => {
      const { wsConnected, lastRefreshed } = ApprovalsStore.getState();
      if (!wsConnected || Math.abs(Date.now() - lastRefreshed) > SILENT_MS) void refresh();
    }, POLL_MS);
  }
  void refresh().then(() => {
    if (ApprovalsStore.getState().missing === 'all') liveDisabled = true;
    connectApprovalsSocket();
  });
  return stopApprovalsLive;
}

/** For each solution that becomes current. */
export function startApprovalsLive(): () => void {
  liveDisabled = false;
  return watchApprovals();
}
