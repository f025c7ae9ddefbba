import type { AgentDescriptor } from '#page/service/agents.ts';
import { getDeviceId } from '#page/service/client.ts';
import { onFreshStart } from '#page/session/fresh-start.ts';

const HEARTBEAT_MS = 25_000;

/** Heartbeats are answered. One that was silent for so long may have died in the night, though it still counts as open. */
const SILENT_MS = 60_000;

/** By agent: open, and free for the next question. */
const idle = new Map<string, WebSocket>();
const lastHeard = new WeakMap<WebSocket, number>();

/** Two agents of one kind have a line each. */
const keyOf = ({ id, role }: AgentDescriptor): string => `${id}_${role}`;

/** Keeps whatever lies between here and the service from closing a quiet line. */
function startSocketHeartbeat(socket: WebSocket): void {
  const beat = setInterval(() => {
    if (socket.readyState === WebSocket.OPEN) socket.send('{"type":"ping"}');
    else clearInterval(beat);
  }, HEARTBEAT_MS);
  socket.addEventListener('close', () => clearInterval(beat));
}

/**
 * The agent's open socket, or a new one that is still opening. It serves one answer at a time, until `releaseSocket`:
 * what comes on it doesn't say which question it answers.
 */
export function takeSocket(agent: AgentDescriptor): WebSocket {
  const held = idle.get(keyOf(agent));
  idle.delete(keyOf(agent));
  if (held?.readyState === WebSocket.OPEN) {
    // Either way, as the clock may have been set back.
    if (Math.abs(Date.now() - (lastHeard.get(held) ?? 0)) < SILENT_MS) return held;
    held.close();
  }
  const socket = new WebSocket(`${agent.wsUrl}?device_id=${encodeURIComponent(getDeviceId())}`);
  const heard = () => void lastHeard.set(socket, Date.now());
  socket.addEventListener('message', heard);
  socket.addEventListener('open', () => {
    heard();
    startSocketHeartbeat(socket);
  });
  return socket;
}

/** For the next question, unless another one waits for it already. */
export function releaseSocket(agent: AgentDescriptor, socket: WebSocket): void {
  if (idle.has(keyOf(agent))) socket.close();
  else idle.set(keyOf(agent), socket);
}

// Those in use go with their answers.
onFreshStart(() => {
  for (const socket of idle.values()) socket.close();
  idle.clear();
});
