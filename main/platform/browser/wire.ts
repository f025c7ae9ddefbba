import { randomUUID } from 'node:crypto';
import { BYTES, BYTES_AT, LARGE_BYTES, LARGE_TEXT, TEXT_AT } from '#bridge/beside.ts';

/** `id` is 0 when no answer is expected. */
export type Said = [id: number, channel: string, args: unknown[]];

/** What goes to the page, as text; what travels beside it is handed to `put` under the name that stands in the text. */
export const write = (message: unknown, put: (at: string, bytes: Uint8Array) => void): string =>
  JSON.stringify(message, function replace(this: Record<string, unknown>, key, value: unknown) {
    // Buffer turns itself into a list of numbers first, so the value is taken from its record.
    const raw = this[key];
    const beside = (bytes: Uint8Array): string => {
      const at = randomUUID();
      put(at, bytes);
      return at;
    };
    if (typeof raw === 'string' && raw.length >= LARGE_TEXT) {
      return { [TEXT_AT]: beside(Buffer.from(raw)) };
    }
    if (!(raw instanceof Uint8Array)) return value;
    if (raw.length >= LARGE_BYTES) return { [BYTES_AT]: beside(raw) };
    return { [BYTES]: Buffer.from(raw.buffer, raw.byteOffset, raw.length).toString('base64') };
  });

type Beside = Partial<Record<typeof BYTES | typeof BYTES_AT, string>>;

/** What a page said. Throws on anything but a bridge message. */
export function read(text: string, take: (at: string) => Uint8Array | undefined): Said {
  const message: unknown = JSON.parse(text, (_key, value: unknown) => {
    if (value === null || typeof value !== 'object') return value;
    const { [BYTES]: base64, [BYTES_AT]: at } = value as Beside;
    if (base64 !== undefined) return new Uint8Array(Buffer.from(base64, 'base64'));
    if (at === undefined) return value;
    const bytes = take(at);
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
