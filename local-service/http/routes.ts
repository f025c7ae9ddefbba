import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Account } from '../accounts.ts';
import type { Fault } from '../faults.ts';
import type { Service } from '../service.ts';

/** The names between braces in "GET /api/{kind}/doctor". */
type Names<Address extends string> = Address extends `${string}{${infer Name}}${infer Rest}`
  ? Name | Names<Rest>
  : never;

/** One request, as a route sees it. */
export interface Ask<Name extends string = string> {
  service: Service;
  path: Record<Name, string>;
  query: URLSearchParams;
  /** The JSON record that was sent; empty when there was none. */
  body: Record<string, unknown>;
  /** The bytes that were sent, for uploads. */
  raw: Buffer;
  /** Who is signed in; routes under `open` may find nobody. */
  account: Account | undefined;
  fault: Fault | undefined;
  req: IncomingMessage;
  res: ServerResponse;
}

/** What a route returns is sent as JSON, a `Reply` as it is; nothing when the route wrote to `res` itself. */
export type Handler<Name extends string = string> = (ask: Ask<Name>) => unknown;
export type Routes = Record<string, Handler>;

/** A family of routes: "METHOD /path/{name}" → what answers it. */
export function routes<Address extends string>(table: {
  [A in Address]: Handler<Names<A>>;
}): Routes {
  return table;
}

/** An answer that is no plain JSON record with status 200. */
export class Reply {
  constructor(
    readonly status: number,
    readonly body: unknown,
    readonly headers: Record<string, string> = {},
  ) {}
}

/** Thrown anywhere below a route: the request is answered with this status and `{detail}`. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly detail: string,
    readonly headers: Record<string, string> = {},
  ) {
    super(detail);
  }
}

export interface Match {
  handler: Handler;
  path: Record<string, string>;
}

const rank = (parts: string[]) => parts.map((part) => (part.startsWith('{') ? '1' : '0')).join('');

/** Finds routes by method and path; a fixed word in an address goes before a `{name}` in its place. */
export function makeFinder(table: Routes): (method: string, pathname: string) => Match | undefined {
  const entries = Object.entries(table).map(([address, handler]) => {
    const [method = '', path = ''] = address.split(' ');
    return { method, parts: path.split('/'), handler };
  });
  entries.sort((a, b) => rank(a.parts).localeCompare(rank(b.parts)));

  return (method, pathname) => {
    const asked = pathname.split('/');
    for (const { parts, handler, method: own } of entries) {
      if (own !== method || parts.length !== asked.length) continue;
      const path: Record<string, string> = {};
      const fits = parts.every((part, i) => {
        const word = asked[i]!;
        if (!part.startsWith('{')) return part === word;
        path[part.slice(1, -1)] = safeDecode(word);
        return word !== '';
      });
      if (fits) return { handler, path };
    }
    return undefined;
  };
}

function safeDecode(word: string): string {
  try {
    return decodeURIComponent(word);
  } catch {
    return word;
  }
}
