/*
 * Writes answers to a Node response: the headers for other origins, what a route returned, and
 * what it threw. `send` first brings a value into the form of a `Reply`, and `sendFailure` goes
 * through it too. A fault for the middle splits the body in two, and `applyFault`, run between the
 * halves, decides whether the second is sent.
 */
import type { ServerResponse } from 'node:http';
import { setTimeout as sleep } from 'node:timers/promises';
import { charsBeforeFault, type Fault } from '../core/faults.ts';
import { HttpError, Reply } from './routes.ts';

/** Lets the page that asked read the answer; who may ask was checked before. */
export function allowOrigin(res: ServerResponse, origin = ''): void {
  // Set even when no origin is given, so that a cache doesn't hand an answer made for one origin
  // to another.
  res.setHeader('Vary', 'Origin');
  if (origin) res.setHeader('Access-Control-Allow-Origin', origin);
  res.setHeader('Access-Control-Expose-Headers', 'X-Email-Unverified, Content-Disposition');
}

/**
 * Headers set before with `setHeader`, as in `allowOrigin`, are merged into this head. The browser
 * may keep the permission for 86400 seconds, one day.
 */
export function answerPreflight(res: ServerResponse): void {
  res.writeHead(204, {
    'Access-Control-Allow-Methods': 'GET, POST, PUT, PATCH, DELETE',
    'Access-Control-Allow-Headers': 'Authorization, Content-Type, X-Device-ID',
    'Access-Control-Allow-Private-Network': 'true',
    'Access-Control-Max-Age': '86400',
  });
  res.end();
}

/** Sends what a route returned, with the fault that was ordered for the middle of it. */
export async function send(res: ServerResponse, value: unknown, fault?: Fault): Promise<void> {
  const { status, body, headers } = value instanceof Reply ? value : new Reply(200, value);
  // A string goes out without quotes. Null or undefined becomes `{}`, as
  // `JSON.stringify(undefined)` gives nothing that `Buffer.from` could take.
  const bytes =
    body instanceof Uint8Array
      ? body
      : Buffer.from(typeof body === 'string' ? body : JSON.stringify(body ?? {}));
  const type =
    body instanceof Uint8Array
      ? 'application/octet-stream'
      : `${typeof body === 'string' ? 'text/plain' : 'application/json'}; charset=utf-8`;
  // A reply's own headers come last, so its `Content-Type` replaces the derived one.
  res.writeHead(status, { 'Content-Type': type, ...headers });
  if (fault) {
    const first = charsBeforeFault(fault);
    res.write(bytes.subarray(0, first));
    // On false the answer is ended, cut or left hanging, and nothing more may be written. A
    // 'status' or 'error' fault throws here with the head already sent.
    if (!(await applyFault(fault, res))) return;
    res.end(bytes.subarray(first));
    return;
  }
  res.end(bytes);
}

export async function sendFailure(res: ServerResponse, error: unknown): Promise<void> {
  // Once the head is out the status can't change, so the connection is cut and the client doesn't
  // take half an answer for a whole one.
  if (res.headersSent || res.destroyed) return void res.destroy();
  if (error instanceof HttpError) {
    return send(res, new Reply(error.status, { detail: error.detail }, error.headers));
  }
  // Only unexpected errors are logged; the client learns no more than a general text.
  console.error(error);
  return send(res, new Reply(500, { detail: '服务器内部错误' }));
}

/** Lets a fault happen to a request; tells whether it goes on afterwards. */
export async function applyFault(fault: Fault, res: ServerResponse): Promise<boolean> {
  switch (fault.do) {
    case 'wait':
      await sleep(fault.seconds * 1000);
      // The client may have left during the wait.
      return !res.destroyed;
    case 'status':
      throw new HttpError(fault.status, fault.detail ?? `演示故障：状态 ${fault.status}`);
    case 'error':
      throw new HttpError(500, fault.message ?? '演示故障：服务器内部错误');
    case 'garbage':
      // In the middle of an answer the head is out already, and a second `writeHead` would throw.
      // The text is broken JSON, so parsing it fails.
      if (!res.headersSent) res.writeHead(200, { 'Content-Type': 'application/json' });
      res.end('{"answer": "<html>502 Bad Gateway');
      return false;
    case 'close':
      res.end();
      return false;
    case 'drop':
      // With its connection a page loses what has arrived and isn't read yet.
      await sleep(100);
      res.socket?.destroy();
      return false;
    case 'refuse':
      res.socket?.destroy();
      return false;
    case 'hang':
      // Neither ended nor destroyed: the client waits until one side gives up.
      return false;
    case 'expire':
    default:
      return true;
  }
}
