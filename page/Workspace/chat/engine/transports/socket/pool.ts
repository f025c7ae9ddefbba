import type { AgentDescriptor } from '#page/service/agents.ts';
import { getDeviceId } from '#page/service/client.ts';
import { onFreshStart } from '#page/session/fresh-start.ts';

const HEARTBEAT_MS = 25_000;

/** Heartbeats are answered. One that was silent for so long may have died in the night, though it still counts as open. */
const SILENT_MS = 60_000;

const sockets = new Map<string, WebSocket>();
const lastHeard = new WeakMap<WebSocket, number>();
const heartbeats = new Map<string, ReturnType<typeof setInterval>>();

/** Two agents of one kind have a line each. */
const keyOf = ({ id, role }: AgentDescriptor): string => `${id}_${role}`;

function stopSocketHeartbeat(key: string): void {
  clearInterval(heartbeats.get(key));
  heartbeats.delete(key);
}

/** Keeps whatever lies between here and the service from closing a quiet line. */
function startSocketHeartbeat(key: string, socket: WebSocket): void {
  stopSocketHeartbeat(key);
  const beat = () => {
    if (socket.readyState === WebSocket.OPEN) socket.send('{"type":"ping"}');
    else stopSocketHeartbeat(key);
  };
  heartbeats.set(key, setInterval(beat, HEARTBEAT_MS));
}

function forget(key: string, socket: WebSocket): void {
  // Meanwhile another one may have taken its place.
  if (sockets.get(key) !== socket) return;
  sockets.delete(key);
  stopSocketHeartbeat(key);
}

/** The agent's open socket, or a new one that is still opening. */
export function socketOf(agent: AgentDescriptor): WebSocket {
  const key = keyOf(agent);
  const held = sockets.get(key);
  if (held?.readyState === WebSocket.OPEN) {
    if (Date.now() - (lastHeard.get(held) ?? 0) < SILENT_MS) return held;
    forget(key, held);
    held.close();
  }
  const socket = new WebSocket(`${agent.wsUrl}?device_id=${encodeURIComponent(getDeviceId())}`);
  sockets.set(key, socket);
  const heard = () => void lastHeard.set(socket, Date.now());
  socket.addEventListener('message', heard);
  socket.addEventListener('open', () => {
    heard();
    startSocketHeartbeat(key, socket);
  });
  socket.addEventListener('close', () => forget(key, socket));
  return socket;
}

/** Closes a socket that can't be trusted any more. */
export function dropSocket(agent: AgentDescriptor, socket: WebSocket): void {
  forget(keyOf(agent), socket);
  socket.close();
}

onFreshStart(() => {
  for (const [key, socket] of sockets) {
    forget(key, socket);
    socket.close();
  }
});
