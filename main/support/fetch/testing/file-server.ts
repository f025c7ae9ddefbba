import { once } from 'node:events';
import { createServer, type IncomingHttpHeaders } from 'node:http';
import type { AddressInfo } from 'node:net';
import { Readable } from 'node:stream';
import { setTimeout as rest } from 'node:timers/promises';

/** One file and how the server treats requests for it; tests change it as they go. */
export interface ServedFile {
  body: Uint8Array;
  /** Its mark; none when empty. */
  tag: string;
  /** `blind` ones don't look at the mark that the client has. */
  ranges: 'yes' | 'no' | 'blind';
  /** Cuts the connection after so many bytes of the body. */
  cutAfter?: number;
  /** Falls silent there instead. */
  hold?: boolean;
  /** Rests so many milliseconds after each megabyte. */
  pace?: number;
  /** Sends at most so much of a range. */
  most?: number;
  status?: number;
}

async function* slowly(body: Uint8Array, pace: number) {
  for (let at = 0; at < body.length; at += 1 << 20) {
    yield body.subarray(at, at + (1 << 20));
    await rest(pace);
  }
}

/** A server on this machine with one file under every address that has no text of its own. */
export async function serveFile(body: Uint8Array) {
  const file: ServedFile = { body, tag: '"1"', ranges: 'yes' };
  const texts = new Map<string, string>();
  const requests: IncomingHttpHeaders[] = [];
  const server = createServer((request, response) => {
    const { headers, url = '' } = request;
    const text = texts.get(url);
    if (text !== undefined) {
      response.end(text);
      return;
    }
    requests.push(headers);
    const { tag, ranges, cutAfter, hold, pace, most = Infinity, status } = file;
    if (status) {
      response.writeHead(status).end('refused');
      return;
    }
    if (tag) response.setHeader('ETag', tag);
    const from = Number(/^bytes=(\d+)-$/.exec(headers.range ?? '')?.[1] ?? Number.NaN);
    const current = ranges === 'blind' || (headers['if-range'] ?? tag) === tag;
    const size = file.body.length;
    let part = file.body;
    if (ranges !== 'no' && current && from >= size) {
      response.writeHead(416, { 'Content-Range': `bytes */${size}` }).end();
      return;
    }
    if (ranges !== 'no' && current && from >= 0) {
      part = file.body.subarray(from, from + most);
      const end = from + part.length - 1;
      response.writeHead(206, {
        'Content-Range': `bytes ${from}-${end}/${size}`,
        'Content-Length': part.length,
      });
    } else response.writeHead(200, { 'Content-Length': size });
    if (pace) Readable.from(slowly(part, pace)).pipe(response);
    else if (cutAfter === undefined) response.end(part);
    else {
      response.write(part.subarray(0, cutAfter));
      // A busy client loses what it has not read by then.
      if (!hold) setTimeout(() => request.destroy(), 200);
    }
  }).listen(0, '127.0.0.1');
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  return {
    file,
    /** By path. */
    texts,
    /** The headers of the requests for the file. */
    requests,
    url: `http://127.0.0.1:${port}/report.bin`,
    close: () => {
      server.close();
      server.closeAllConnections();
    },
  };
}
