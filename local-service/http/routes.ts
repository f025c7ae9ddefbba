import type { IncomingMessage, ServerResponse } from 'node:http';
import type { WebSocket } from 'ws';
import type { Account } from '../accounts.ts';
import type { Trouble } from '../faults.ts';
import type { Service } from '../service.ts';

/** The names between braces in "GET /api/{kind}/doctor". */
type Names<Address extends string> = Address extends `${string}{${infer Name}}${infer Rest}`
  ? Name | Names<Rest>
  : never;

interface Call<Name extends string> {
  service: Service;
  path: Record<Name, string>;
  query: URLSearchParams;
}

/** One request, as a route sees it. */
export interface Ask<Name extends string = string> extends Call<Name> {
  /** The JSON record that was sent; empty when there was none. */
  body: Record<string, unknown>;
  /** The bytes that were sent, for uploads. */
  raw: Buffer;
  /** Who is signed in, if anybody. */
  account: Account | undefined;
  /** Trouble that the route has to make by itself, in the middle of its answer. */
  trouble: Trouble | undefined;
  req: IncomingMessage;
  res: ServerResponse;
}

/** What a route returns is sent as JSON, a `Reply` as it is; nothing when it wrote to `res` itself. */
export type Route<Name extends string = string> = (ask: Ask<Name>) => unknown;
export type Routes = Record<string, Route>;

/** A family of routes: "METHOD /path/{name}" → what answers it. */
export const routes = <Address extends string>(table: {
  [A in Address]: Route<Names<A>>;
}): Routes => table;

/** An open socket, as its route sees it. */
export interface Visit<Name extends string = string> extends Call<Name> {
  socket: WebSocket;
  pathname: string;
}

export type SocketRoute<Name extends string = string> = (visit: Visit<Name>) => void;
export type SocketRoutes = Record<string, SocketRoute>;

/** A family of sockets: "/path/{name}" → who talks there. */
export const sockets = <Address extends string>(table: {
  [A in Address]: SocketRoute<Names<A>>;
}): SocketRoutes => table;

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

/** A text that was sent; empty for anything else. */
export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');
