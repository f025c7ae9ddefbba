import type { IncomingHttpHeaders, IncomingMessage, ServerResponse } from 'node:http';
import type { WebSocket } from 'ws';
import type { Account } from '../core/account.ts';
import type { Fault } from '../core/faults.ts';
import type { Service } from '../core/service.ts';

/** The names between braces in "GET /api/{kind}/doctor". */
type Names<Address extends string> = Address extends `${string}{${infer Name}}${infer Rest}`
  ? Name | Names<Rest>
  : never;

interface BaseRequest<Name extends string> {
  service: Service;
  path: Record<Name, string>;
  query: URLSearchParams;
}

/** One request, as a route sees it that needs no sign-in. */
export interface PublicRequest<Name extends string = never> extends BaseRequest<Name> {
  /** The JSON record that was sent; empty when there was none. */
  body: Record<string, unknown>;
  /** The bytes that were sent, for uploads. */
  raw: Buffer;
  account: Account | undefined;
  /** A fault for the middle of the answer: only a route that writes to `res` itself needs it. */
  fault: Fault | undefined;
  req: IncomingMessage;
  res: ServerResponse;
}

/** One request of somebody who is signed in. */
export interface ApiRequest<Name extends string = never> extends PublicRequest<Name> {
  account: Account;
}

/** An open socket, as its route sees it. */
export interface SocketRequest<Name extends string = never> extends BaseRequest<Name> {
  socket: WebSocket;
  pathname: string;
  /** Of the opening handshake. */
  headers: IncomingHttpHeaders;
}

/** What a handler returns is sent as JSON; a `Reply` or an `EventStream` as it is. */
type Handler<Request> = (request: Request) => unknown;

export type Route =
  | { kind: 'http'; address: string; handle: Handler<PublicRequest<string>> }
  | { kind: 'socket'; address: string; handle: Handler<SocketRequest<string>> };

/** "METHOD /path/{name}" → what answers it. Without a valid token the answer is 401. */
export const routes = <Address extends string>(table: {
  [A in Address]: Handler<ApiRequest<Names<A>>>;
}): Route[] =>
  Object.entries<Handler<ApiRequest<string>>>(table).map(([address, handle]) => ({
    kind: 'http',
    address,
    handle: ({ account, ...request }) => {
      if (!account) throw new HttpError(401, '登录已过期，请重新登录');
      return handle({ ...request, account });
    },
  }));

/** The same for what needs no sign-in. */
export const publicRoutes = <Address extends string>(table: {
  [A in Address]: Handler<PublicRequest<Names<A>>>;
}): Route[] =>
  Object.entries<Handler<PublicRequest<string>>>(table).map(([address, handle]) => ({
    kind: 'http',
    address,
    handle,
  }));

/** "/path/{name}" → what talks there. Sockets check the sign-in themselves, each in its own way. */
export const sockets = <Address extends string>(table: {
  [A in Address]: Handler<SocketRequest<Names<A>>>;
}): Route[] =>
  Object.entries<Handler<SocketRequest<string>>>(table).map(([address, handle]) => ({
    kind: 'socket',
    address,
    handle,
  }));

/** An answer that is no plain JSON record with status 200. */
export class Reply {
  constructor(
    readonly status: number,
    readonly body: unknown,
    readonly headers: Record<string, string> = {},
  ) {}
}

/** Thrown anywhere below a route: the request is answered with this status and `{detail}`. */
export class HttpError extends Error {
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
