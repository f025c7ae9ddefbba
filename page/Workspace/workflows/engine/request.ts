import { hasZideverBridge } from '#page/service/bridge.ts';
import { API_BASE, authFetch, isAbortError, type ServiceInit } from '#page/service/client.ts';

export const WORKFLOW_OS_FAILURE_LIMIT = 3;
const PAUSE_MS = 60_000;

/** Every agent kind has an engine of its own. */
export const workflowOsUrl = (agent: string, path: string): string =>
  `${API_BASE}/api/${encodeURIComponent(agent)}/workflow-os${path}`;

/** A path in which no inserted value can change more than its own place. */
export const at = (texts: TemplateStringsArray, ...values: (string | number | boolean)[]): string =>
  String.raw({ raw: texts }, ...values.map(encodeURIComponent));

/** Refusals in a row, by engine, and until when it is left alone after too many of them. */
const refusals = new Map<string, { inARow: number; pausedUntil: number }>();

function note(engine: string, ok: boolean): void {
  if (ok) {
    refusals.delete(engine);
    return;
  }
  const inARow = (refusals.get(engine)?.inARow ?? 0) + 1;
  const pausedUntil = inARow < WORKFLOW_OS_FAILURE_LIMIT ? 0 : Date.now() + PAUSE_MS;
  refusals.set(engine, { inARow, pausedUntil });
}

/** A request to an engine. One that keeps refusing is left alone for a minute, then tried again. */
export async function workflowOsFetch(url: string, init?: ServiceInit): Promise<Response> {
  const engine = url.split('/workflow-os', 1)[0] ?? url;
  const paused = Date.now() < (refusals.get(engine)?.pausedUntil ?? 0);
  if (paused || !hasZideverBridge()) return new Response(null, { status: 503 });
  const response = await authFetch(url, init);
  note(engine, response.ok);
  return response;
}

/** What `pick` finds in the answer, else `otherwise`. Only a caller who gave up hears of it. */
export async function readEngine<Answer, Result>(
  agent: string,
  path: string,
  pick: (answer: Answer) => Result,
  otherwise: Result,
  init?: ServiceInit,
): Promise<Result> {
  try {
    const response = await workflowOsFetch(workflowOsUrl(agent, path), init);
    return response.ok ? pick((await response.json()) as Answer) : otherwise;
  } catch (error) {
    if (isAbortError(error)) throw error;
    return otherwise;
  }
}

/** Whether the engine did it. */
export async function tellEngine(agent: string, path: string, init: ServiceInit): Promise<boolean> {
  try {
    return (await workflowOsFetch(workflowOsUrl(agent, path), init)).ok;
  } catch {
    return false;
  }
}

export const post = (body?: object): ServiceInit => ({
  method: 'POST',
  ...(body && { body: JSON.stringify(body) }),
});
