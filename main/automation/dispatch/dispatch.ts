import { randomUUID } from 'node:crypto';
import type { DispatchResult, DispatchStatus } from '#bridge/automation/dispatch.ts';
import { isNumber, isRecord } from '../../support/values/checked.ts';
import { forgetDeliveries, sendWaiting } from './delivery.ts';
import { announce, connect, dropSocket, link } from './link.ts';
import { pollingFlag, stopPolling } from './polling.ts';
import { readConfig, sendSchema } from './schemas.ts';
import { newSession, user } from './state.ts';
import { handleDispatchRequest, pendingResults, runningIds } from './tasks.ts';

export function configure(given: unknown) {
  user.config = readConfig(given);
  dropSocket();
  if (link.status !== 'disconnected') announce({ status: 'disconnected' });
  connect(user.config);
  sendWaiting(true);
  return { success: true, status: link.status, ...pollingFlag() } as const;
}

export const status = (): DispatchStatus => ({
  ...link,
  ...pollingFlag(),
  pendingCount: pendingResults.size,
});

/** Runs a task on this machine, linked or not. */
export async function send(given: unknown) {
  const requestId = randomUUID();
  await handleDispatchRequest({
    ...sendSchema.parse(isRecord(given) ? given : {}),
    requestId,
    userId: 'zidever_user',
    source: 'zidever',
    createdAt: new Date().toISOString(),
  });
  return { success: true, requestId } as const;
}

export const getResult = (requestId: string): DispatchResult | null =>
  pendingResults.get(requestId) ?? null;

export const listResults = (limit: unknown): DispatchResult[] =>
  [...pendingResults.values()].slice(isNumber(limit) && limit >= 1 ? -limit : -20);

/** While the user stays signed in, tasks under way finish and their results still go to the hub. */
export function disconnect(signedOut: boolean): void {
  if (signedOut) {
    user.session.abort();
    user.session = newSession();
    user.config = undefined;
    runningIds.clear();
    forgetDeliveries();
  }
  dropSocket();
  stopPolling();
  pendingResults.clear();
  announce({ status: 'disconnected' });
  console.log('[Dispatch] 已断开连接');
}
