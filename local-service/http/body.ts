import type { IncomingMessage } from 'node:http';
import { Refusal } from './routes.ts';

const JSON_LIMIT = 2 * 1024 * 1024;
const UPLOAD_LIMIT = 64 * 1024 * 1024;

export interface Body {
  raw: Buffer;
  json: Record<string, unknown>;
}

/** Reads what was sent; refuses what is too large or says it is JSON and isn't. */
export async function readBody(req: IncomingMessage): Promise<Body> {
  const isJson = !(req.headers['content-type'] ?? '').startsWith('multipart/');
  const limit = isJson ? JSON_LIMIT : UPLOAD_LIMIT;
  const pieces: Buffer[] = [];
  let size = 0;
  for await (const piece of req as AsyncIterable<Buffer>) {
    size += piece.length;
    if (size > limit) throw new Refusal(413, '请求内容过大', { Connection: 'close' });
    pieces.push(piece);
  }
  const raw = Buffer.concat(pieces);
  return { raw, json: isJson ? parseRecord(raw.toString('utf8')) : {} };
}

function parseRecord(text: string): Record<string, unknown> {
  if (!text.trim()) return {};
  try {
    const value: unknown = JSON.parse(text);
    if (value && typeof value === 'object' && !Array.isArray(value)) {
      return value as Record<string, unknown>;
    }
  } catch {
    // Falls through to the refusal below.
  }
  throw new Refusal(400, '请求格式错误：需要一个 JSON 对象');
}
