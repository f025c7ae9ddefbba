/*
 * Keeps the set of desktops linked over WebSocket and passes each account's open tasks to them.
 * `linkDesktop` checks the token, registers the socket and calls `distribute`, which takes what
 * `unclaimed` finds, marks it through `handOut` and sends it; replies come back through `hear`. A
 * task counts as claimed only while a desktop that holds it in `tasks` is in `linked`, so removing
 * the desktop is what frees its open tasks for another.
 */
import type { WebSocket } from 'ws';
import { hoursAgo, newId, type Owner } from '#local-service/core/records.ts';
import { textOf, type SocketRequest } from '#local-service/http/routes.ts';
import { dispatchesOf, handOut, isOpen, takeResult, type Dispatch } from './records.ts';

export const PING_INTERVAL_S = 30;
/**
 * Silence is checked only when a ping is due, so the cut can come up to one ping interval after
 * this limit.
 */
export const HEARTBEAT_TIMEOUT_S = 90;

interface Desktop extends Owner {
  socket: WebSocket;
  id: string;
  name: string;
  agents: string[];
  connectedAt: string;
  lastPong: number;
  /** What it was given. When its socket goes, the open ones are handed out again. */
  tasks: Dispatch[];
}

const linked = new Set<Desktop>();

const desktopsOf = ({ service, account }: Owner): Desktop[] =>
  [...linked].filter((one) => one.service === service && one.account.id === account.id);

const silentFor = ({ lastPong }: Desktop): number => (Date.now() - lastPong) / 1000;

export const describeDesktops = (owner: Owner) =>
  desktopsOf(owner).map((desktop) => ({
    client_id: desktop.id,
    device_name: desktop.name,
    active_load: desktop.tasks.filter(isOpen).length,
    last_pong_age_s: silentFor(desktop),
    agents: desktop.agents,
    connected_at: desktop.connectedAt,
  }));

/** The open tasks that no linked desktop has, oldest first. */
export function unclaimed(owner: Owner): Dispatch[] {
  // Membership goes by object identity: `tasks` must hold the very objects that `dispatchesOf`
  // returns, not copies.
  const claimed = new Set(desktopsOf(owner).flatMap(({ tasks }) => tasks));
  return dispatchesOf(owner)
    .filter((task) => isOpen(task) && !claimed.has(task))
    .toReversed();
}

/** Gives each waiting task to a desktop that declared its kind. */
export function distribute(owner: Owner): void {
  for (const task of unclaimed(owner)) {
    // Of several that match, the one linked first gets the task; load is not weighed. An empty
    // list of kinds accepts any task.
    const desktop = desktopsOf(owner).find(
      ({ agents }) => agents.length === 0 || agents.includes(task.agent_name),
    );
    if (!desktop) continue;
    const { socket } = desktop;
    desktop.tasks.push(task);
    const message = JSON.stringify({ type: 'dispatch_request', payload: handOut(task, owner) });
    const fault = owner.service.faults.take('/ws/dispatch', 'question');
    // The fault acts in the callback, after the message was handed over, so the desktop is cut off
    // while it already holds the task.
    socket.send(message, () => {
      if (fault?.do === 'drop') socket.terminate();
      if (fault?.do === 'close') socket.close(fault.code);
    });
  }
}

function hear(desktop: Desktop, message: string): void {
  try {
    const { type, payload } = JSON.parse(message) as {
      type: unknown;
      payload: Record<string, unknown>;
    };
    if (type === 'pong') desktop.lastPong = Date.now();
    if (type === 'dispatch_result') takeResult(desktop, payload);
  } catch {
    // What is no envelope is passed over.
    return;
  }
  desktop.service.store.save();
}

export function linkDesktop({ service, socket, query, headers }: SocketRequest): void {
  const account = service.accounts.find(query.get('token') ?? '');
  if (!account) {
    socket.close(4001, '登录已过期');
    return;
  }
  const desktop: Desktop = {
    service,
    account,
    socket,
    id: newId('desktop'),
    name: Buffer.from(textOf(headers['x-device-name']), 'latin1').toString(),
    agents: textOf(headers['x-agents']).split(',').filter(Boolean),
    connectedAt: hoursAgo(0),
    lastPong: Date.now(),
    tasks: [],
  };
  const heartbeat = setInterval(() => {
    if (silentFor(desktop) > HEARTBEAT_TIMEOUT_S) socket.terminate();
    else socket.send('{"type":"ping","payload":{}}');
  }, PING_INTERVAL_S * 1000);
  socket.on('message', (data: Buffer) => hear(desktop, data.toString()));
  // The desktop must leave `linked` before `distribute` runs, or its tasks would still count as
  // claimed and could be sent to the closed socket.
  socket.on('close', () => {
    clearInterval(heartbeat);
    linked.delete(desktop);
    distribute(desktop);
  });
  linked.add(desktop);
  distribute(desktop);
}
