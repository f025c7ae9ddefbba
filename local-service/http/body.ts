import type { IncomingMessage } from 'node:http';
import { HttpError } from './routes.ts';

const JSON_LIMIT = 2 * 1024 * 1024;
const UPLOAD_LIMIT = 64 * 1024 * 1024;

interface Body {
  raw: Buffer;
  json: Record<string, unknown>;
}

/** Reads what was sent; refuses what is too large or is neither a JSON record nor a form. */
export async function readBody(req: IncomingMessage): Promise<Body> {
  const type = req.headers['content-type'] ?? '';
  const isUpload = type.startsWith('multipart/');
  const pieces: Buffer[] = [];
  let size = 0;
  for await (const piece of req as AsyncIterable<Buffer>) {
    size += piece.length;
    if (size > (isUpload ? UPLOAD_LIMIT : JSON_LIMIT)) {
      throw new HttpError(413, '请求内容过大', { Connection: 'close' });
    }
    pieces.push(piece);
  }
  const raw = Buffer.concat(pieces);
  if (isUpload) return { raw, json: {} };
  const text = raw.toString('utf8');
  // curl calls everything a form.
  const isForm = type.startsWith('application/x-www-form-urlencoded') && !text.startsWith('{');
  return { raw, json: isForm ? Object.fromEntries(new URLSearchParams(text)) : parseRecord(text) };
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
  throw new HttpError(400, '请求格式错误：需要一个 JSON 对象');
}
