/*
 * Writes the heads and bodies of HTTP answers. `send` takes a `Reply` or wraps a plain value as
 * status 200, and `sendFailure` turns errors into replies that go the same way. `allowAnyOrigin`
 * only sets headers, so it has to run before an answer is written.
 */
import type { ServerResponse } from 'node:http';
import { Refusal, Reply } from './routes.ts';

/** Any page may ask: the program's own has an origin of its own, a browser at work another. */
export function allowAnyOrigin(res: ServerResponse): void {
  res.setHeader('Access-Control-Allow-Origin', '*');
  res.setHeader('Access-Control-Expose-Headers', 'X-Email-Unverified, Content-Disposition');
}

export function answerPreflight(res: ServerResponse): void {
  res.writeHead(204, {
    'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
    'Access-Control-Allow-Headers': 'Authorization, Content-Type, X-Device-ID',
    'Access-Control-Max-Age': '86400',
  });
  res.end();
}

export function send(res: ServerResponse, value: unknown): void {
  // A second head would throw, and a destroyed response has nobody left to read it.
  if (res.headersSent || res.destroyed) return;
  const { status, body, headers } = value instanceof Reply ? value : new Reply(200, value);
  const isText = typeof body === 'string';
  const isBytes = body instanceof Uint8Array;
  const type = isBytes
    ? 'application/octet-stream'
    : `${isText ? 'text/plain' : 'application/json'}; charset=utf-8`;
  // The reply's own headers come last, so its `Content-Type` replaces the one chosen here.
  res.writeHead(status, { 'Content-Type': type, ...headers });
  // A body of null or undefined is sent as `{}`, which clients can still parse.
  res.end(isText || isBytes ? body : JSON.stringify(body ?? {}));
}

export function sendFailure(res: ServerResponse, error: unknown): void {
  if (error instanceof Refusal) {
    send(res, new Reply(error.status, { detail: error.detail }, error.headers));
    return;
  }
  // Only a `Refusal` tells the client its detail; other errors go to the log and leave as a
  // general 500.
  console.error(error);
  send(res, new Reply(500, { detail: '服务器内部错误' }));
}
