import { randomUUID } from 'node:crypto';

/** Byte arrays from this size on travel beside the message, not in it. */
const LARGE = 65_536;

/** `id` is 0 when no answer is expected. */
export type Said = [id: number, channel: string, args: unknown[]];

/** What goes to the page, as text; large byte arrays are handed to `put` under the name that stands in the text. */
export const write = (message: unknown, put: (at: string, bytes: Uint8Array) => void): string =>
  JSON.stringify(message, function replace(this: Record<string, unknown>, key, value: unknown) {
    // Buffer turns itself into a list of numbers first, so the value is taken from its record.
    const raw = this[key];
    if (!(raw instanceof Uint8Array)) return value;
    if (raw.length < LARGE) {
      return { $bytes: Buffer.from(raw.buffer, raw.byteOffset, raw.length).toString('base64') };
    }
    const at = randomUUID();
    put(at, raw);
    return { $at: at };
  });

/** What a page said. Throws on anything but a bridge message. */
export function read(text: string, take: (at: string) => Uint8Array | undefined): Said {
  const message: unknown = JSON.parse(text, (_key, value: unknown) => {
    if (value === null || typeof value !== 'object') return value;
    const { $bytes, $at } = value as { $bytes?: unknown; $at?: unknown };
    if (typeof $bytes === 'string') return new Uint8Array(Buffer.from($bytes, 'base64'));
    if (typeof $at !== 'string') return value;
    const bytes = take($at);
    if (!bytes) throw new TypeError('bytes are missing');
    return bytes;
  });
  if (!Array.isArray(message) || message.length !== 3) throw new TypeError('not a bridge message');
  const [id, channel, args] = message as unknown[];
  if (!Number.isSafeInteger(id) || typeof channel !== 'string' || !Array.isArray(args)) {
    throw new TypeError('not a bridge message');
  }
  return [id as number, channel, args];
}
