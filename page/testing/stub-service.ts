import { onTestFinished } from 'vitest';
import { parseJson } from '#page/service/requests/schema.ts';

export interface SentRequest {
  method: string;
  /** Still percent-encoded. */
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  /** The JSON that was sent, or the `FormData`. */
  body: unknown;
  signal: AbortSignal | undefined;
}

/** JSON for a 200, a `Response`, or an error to fail with; or a function or promise that gives one. */
type Answer = ((request: SentRequest) => unknown) | object | string | number | null;

/** By "GET /api/tasks/*"; `*` stands for anything, and the method may be left out. The first match answers. */
type Routes = Record<string, Answer>;

export const refusal = (status: number, detail?: string): Response =>
  Response.json({ detail }, { status });

export const noConnection = new TypeError('Failed to fetch');

/** Is never answered. */
export const noAnswer = new Promise<never>(() => undefined);

/** An answer that comes when the test says so: `promise` stands in the table. */
export function deferred<Value = unknown>() {
  let resolve!: (answer: Value) => void;
  const promise = new Promise<Value>((given) => (resolve = given));
  return { promise, resolve };
}

const realFetch = globalThis.fetch;

function matches(route: string, { method, path }: SentRequest): boolean {
  const pattern = route.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*');
  return new RegExp(`^${pattern}$`).test(route.includes(' ') ? `${method} ${path}` : path);
}

async function respond(answer: Answer, request: SentRequest): Promise<Response> {
  const given: unknown = await (typeof answer === 'function' ? answer(request) : answer);
  if (given instanceof Error || given instanceof DOMException) throw given;
  if (!(given instanceof Response)) return Response.json(given === undefined ? {} : given);
  // One that stands in the table answers many times.
  return given === answer ? new Response(await given.clone().arrayBuffer(), given) : given;
}

const aborted = (signal: AbortSignal | undefined) =>
  new Promise<never>((_, reject) => signal?.addEventListener('abort', () => reject(signal.reason)));

/**
 * Answers the page's requests from a table until the test is over; a later call replaces the table.
 * What the table doesn't list goes to the local service. Gives the list of all requests sent.
 */
export function stubService(routes: Routes = {}): SentRequest[] {
  const sent: SentRequest[] = [];
  globalThis.fetch = async (url, init = {}) => {
    const { pathname, searchParams } = new URL(url as string);
    const request: SentRequest = {
      method: init.method ?? 'GET',
      path: pathname,
      query: Object.fromEntries(searchParams),
      headers: (init.headers ?? {}) as Record<string, string>,
      body: typeof init.body === 'string' ? parseJson(init.body) : init.body,
      signal: init.signal ?? undefined,
    };
    request.signal?.throwIfAborted();
    sent.push(request);
    const found = Object.entries(routes).find(([route]) => matches(route, request));
    if (!found) return realFetch(url, init);
    return Promise.race([respond(found[1], request), aborted(request.signal)]);
  };
  onTestFinished(() => {
    globalThis.fetch = realFetch;
  });
  return sent;
}
