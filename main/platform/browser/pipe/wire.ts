import { randomUUID } from 'node:crypto';
import { BYTES, BYTES_AT, LARGE_BYTES } from '#bridge/large-values.ts';

/** `id` is 0 when no answer is expected. */
type Said = [id: number, channel: string, args: unknown[]];

/** To the page: an answer or a part of one with the id of its call, or an event with its channel. */
export type Message = [kind: string | number, id: string | number, values: unknown[]];

/** What travelled beside a message can be had once. */
export function takeFrom(beside: Map<string, Uint8Array>, at: string): Uint8Array | undefined {
  const bytes = beside.get(at);
  beside.delete(at);
  return bytes;
}

/** Buffers make a long list of numbers of themselves before anybody can step in: large ones would end the program. */
function withPlainBuffers<Result>(work: () => Result): Result {
  const { toJSON } = Buffer.prototype;
  Object.assign(Buffer.prototype, { toJSON: undefined });
  try {
    return work();
  } finally {
    Buffer.prototype.toJSON = toJSON;
  }
}

/** What goes to the page, as text; large bytes are handed to `put` under the name that stands in the text. */
export const write = (message: Message, put: (at: string, bytes: Uint8Array) => void): string =>
  withPlainBuffers(() =>
    JSON.stringify(message, (_key, value: unknown) => {
      if (!(value instanceof Uint8Array)) return value;
      if (value.length < LARGE_BYTES) {
        return {
          [BYTES]: Buffer.from(value.buffer, value.byteOffset, value.length).toString('base64'),
        };
      }
      const at = randomUUID();
      put(at, value);
      return { [BYTES_AT]: at };
    }),
  );

type Beside = Partial<Record<typeof BYTES | typeof BYTES_AT, string>>;

/** What a page said. Throws on anything but a bridge message. */
export function read(text: string, take: (at: string) => Uint8Array | undefined): Said {
  const restore = (_key: string, value: unknown): unknown => {
    if (value === null || typeof value !== 'object') return value;
    const { [BYTES]: base64, [BYTES_AT]: at } = value as Beside;
    if (base64 !== undefined) return new Uint8Array(Buffer.from(base64, 'base64'));
    if (at === undefined) return value;
    const bytes = take(at);
    if (!bytes) throw new TypeError('bytes are missing');
    return bytes;
  };
  // Looking at every value makes a large table slow; most messages hold nothing to restore.
  const message: unknown = JSON.parse(text, text.includes('\\u0000') ? restore : undefined);
  if (!Array.isArray(message) || message.length !== 3) throw new TypeError('not a bridge message');
  const [id, channel, args] = message as unknown[];
  if (!Number.isSafeInteger(id) || typeof channel !== 'string' || !Array.isArray(args)) {
    throw new TypeError('not a bridge message');
  }
  return [id as number, channel, args];
}
