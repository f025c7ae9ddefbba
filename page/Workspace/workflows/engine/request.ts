import { hasZideverBridge } from '#page/service/bridge.ts';
import { ServiceError } from '#page/service/errors.ts';
import {
  path,
  requestChange,
  requestJson,
  requestOk,
  serviceUrl,
  type RequestOptions,
} from '#page/service/requests/request.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';

const WORKFLOW_OS_FAILURE_LIMIT = 3;
const PAUSE_MS = 60_000;

/** Whoever refuses one request, such as a list that the user may not see, is well enough to answer the others. */
const isUnwell = (status: number): boolean => status >= 500 || status === 429;

/** The agent kind whose engine runs a solution's workflows. */
export const engineOf = ({ agents, id }: SolutionDefinition): string =>
  agents[0]?.id.split('.', 1)[0] || id;

/** Every agent kind has an engine of its own. */
const workflowOsUrl = (agent: string, address: string): string =>
  serviceUrl(path`/api/${agent}/workflow-os` + address);

/** Refusals in a row, by agent kind, and until when its engine is left alone after too many of them. */
const refusals = new Map<string, { inARow: number; pausedUntil: number }>();

function countRefusal(agent: string): void {
  const inARow = (refusals.get(agent)?.inARow ?? 0) + 1;
  const pausedUntil = inARow < WORKFLOW_OS_FAILURE_LIMIT ? 0 : Date.now() + PAUSE_MS;
  refusals.set(agent, { inARow, pausedUntil });
}

/** A request to an engine. One that keeps refusing is left alone for a minute, then tried again. */
export async function workflowOsFetch<Result>(
  agent: string,
  address: string,
  send: (url: string) => Promise<Result>,
  { counted = true } = {},
): Promise<Result> {
  const left = (refusals.get(agent)?.pausedUntil ?? 0) - Date.now();
  // More is left only when the clock has been set back.
  const paused = left > 0 && left <= PAUSE_MS;
  if (paused || !hasZideverBridge())
    throw new ServiceError('工作流引擎暂时不可用，请稍后重试', 503);
  try {
    const result = await send(workflowOsUrl(agent, address));
    refusals.delete(agent);
    return result;
  } catch (error) {
    if (counted && error instanceof ServiceError && isUnwell(error.status)) countRefusal(agent);
    throw error;
  }
}

export const engineJson = <Value>(
  agent: string,
  address: string,
  schema: Schema<Value>,
  options?: RequestOptions,
): Promise<Value> => workflowOsFetch(agent, address, (url) => requestJson(url, schema, options));

/** A change whose answer may hold what it has made. */
export const engineChange = <Value>(
  agent: string,
  address: string,
  schema: Schema<Value>,
  options: RequestOptions,
): Promise<Value> => workflowOsFetch(agent, address, (url) => requestChange(url, schema, options));

/** A change of whose answer nothing is read; a POST unless said. */
export const engineOk = (agent: string, address: string, options?: RequestOptions): Promise<void> =>
  workflowOsFetch(agent, address, (url) => requestOk(url, { method: 'POST', ...options }));
