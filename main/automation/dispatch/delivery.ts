import { createHash } from 'node:crypto';
import type { WebSocket } from 'ws';
import type { DispatchResult } from '#bridge/automation/dispatch.ts';
import { ask, canUseHttp, hub, say } from './hub.ts';
import { user } from './state.ts';

/** Refusals that may pass; with any other the hub will never take that result. */
const WORTH_REPEATING = /^(401|408|429|5..)$/;
const LONGEST_PAUSE_MS = 600_000;

interface Delivery {
  receipt: string;
  result: DispatchResult;
  state: 'waiting' | 'in socket' | 'uploading' | 'taken' | 'refused';
  /** Put into one socket it isn't put into another, which might break of it too: from then on it's uploaded. */
  socket?: WebSocket | undefined;
  tries: number;
  pause?: NodeJS.Timeout;
}

const deliveries = new Map<string, Delivery>();

function later(delivery: Delivery): void {
  const { reconnectIntervalMs = 0 } = user.config ?? {};
  const pause = Math.min(reconnectIntervalMs * 2 ** delivery.tries, LONGEST_PAUSE_MS);
  delivery.tries += 1;
  delivery.state = 'waiting';
  delivery.pause = setTimeout(() => deliver(delivery), pause);
}

async function upload(delivery: Delivery): Promise<void> {
  const { config } = user;
  const { receipt, result } = delivery;
  delivery.state = 'uploading';
  const reply = await ask('/dispatch/results', { method: 'POST', body: JSON.stringify(result) });
  // Its user may have signed out meanwhile.
  if (deliveries.get(receipt) !== delivery) return;
  if (reply && !WORTH_REPEATING.test(`${reply.status}`)) {
    delivery.state = reply.ok ? 'taken' : 'refused';
    if (!reply.ok)
      console.warn(`[Dispatch] 结果未被接收 (HTTP ${reply.status}):`, result.requestId);
  } else if (config === user.config) later(delivery);
  else {
    delivery.state = 'waiting';
    deliver(delivery);
  }
}

function deliver(delivery: Delivery): void {
  if (delivery.state !== 'waiting') return;
  clearTimeout(delivery.pause);
  if (!delivery.socket && say('dispatch_result', delivery.result)) {
    delivery.state = 'in socket';
    delivery.socket = hub.socket;
    // A dead socket looks open for a while, and the hub confirms nothing. The echo of a ping shows that all before it arrived.
    hub.socket?.ping(delivery.receipt);
  } else if (canUseHttp()) void upload(delivery);
}

/** What was made before any link was set up stays here. Asked for once more, a result that was taken goes out again. */
export function sendResult(result: DispatchResult): void {
  if (!user.config) return;
  const receipt = createHash('sha256').update(result.requestId).digest('hex');
  const known = deliveries.get(receipt);
  if (known?.result !== result) {
    clearTimeout(known?.pause);
    const delivery: Delivery = { receipt, result, state: 'waiting', tries: 0 };
    deliveries.set(receipt, delivery);
    deliver(delivery);
  } else if (known.state === 'taken') {
    if (!canUseHttp()) known.socket = undefined;
    later(known);
  }
}

export function confirm(receipt: string): void {
  const delivery = deliveries.get(receipt);
  if (delivery?.state === 'in socket') delivery.state = 'taken';
}

/** What it hasn't confirmed may be lost. */
export function uploadFrom(socket: WebSocket): void {
  for (const delivery of deliveries.values()) {
    if (delivery.state !== 'in socket' || delivery.socket !== socket) continue;
    delivery.state = 'waiting';
    deliver(delivery);
  }
}

/** With an open socket, what hasn't been in one; with a new configuration, all. */
export function sendWaiting(all: boolean): void {
  for (const delivery of deliveries.values()) if (all || !delivery.socket) deliver(delivery);
}

export function forgetDeliveries(): void {
  for (const { pause } of deliveries.values()) clearTimeout(pause);
  deliveries.clear();
}
