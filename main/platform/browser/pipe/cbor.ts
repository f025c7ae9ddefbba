/** The binary form that the browser's pipe speaks: only what of CBOR it uses. */

const ENVELOPE = 7;

/**
 * The top three bits hold the kind, the lower five the size or a mark for how many bytes of size
 * follow. With kind 0, 23 is the single byte 17 (hex), 24 becomes 18 18 and 256 becomes 19 01 00.
 * Sizes from 2 ** 32 on make `writeUInt32BE` throw.
 */
function head(major: number, size: number): Buffer {
  const type = major << 5;
  if (size < 24) return Buffer.from([type | size]);
  if (size < 0x100) return Buffer.from([type | 24, size]);
  if (size < 0x1_00_00) return Buffer.from([type | 25, size >> 8, size & 0xff]);
  const long = Buffer.alloc(5);
  long[0] = type | 26;
  long.writeUInt32BE(size, 1);
  return long;
}

function number(value: number): Buffer {
  if (Number.isInteger(value) && Math.abs(value) < 2 ** 31) {
    // Negative numbers are stored as -1 - value, so -300 is written as 299 under kind 1. Fractions
    // and larger numbers such as 2 ** 40 go as doubles.
    return value >= 0 ? head(0, value) : head(1, -1 - value);
  }
  const double = Buffer.alloc(9);
  double[0] = 0xfb;
  double.writeDoubleBE(value, 1);
  return double;
}

/** The parts of the message in order, so that large byte arrays are not copied. */
export function encodeCbor(message: object): Buffer[] {
  const parts: Buffer[] = [];
  const put = (value: unknown): void => {
    if (value === null || value === undefined) parts.push(Buffer.from([0xf6]));
    else if (typeof value === 'boolean') parts.push(Buffer.from([value ? 0xf5 : 0xf4]));
    else if (typeof value === 'number') parts.push(number(value));
    else if (typeof value === 'string') {
      const text = Buffer.from(value);
      parts.push(head(3, text.length), text);
    } else if (value instanceof Uint8Array) {
      // A view of the caller's memory, not a copy: the bytes must not change until they are
      // written out.
      const bytes = Buffer.from(value.buffer, value.byteOffset, value.length);
      parts.push(Buffer.from([0xd6]), head(2, bytes.length), bytes);
    } else putEnvelope(value);
  };
  /** Lists and records are wrapped in an envelope that says how long they are. */
  const putEnvelope = (value: object): void => {
    const at = parts.length;
    // The empty buffer keeps the envelope's place, since its size is known only after the entries
    // are written.
    parts.push(Buffer.alloc(0), Buffer.from([Array.isArray(value) ? 0x9f : 0xbf]));
    if (Array.isArray(value)) for (const entry of value) put(entry);
    else {
      for (const [key, entry] of Object.entries(value)) {
        // A field without a value is left out, whereas an undefined entry of a list becomes null
        // and keeps its position.
        if (entry === undefined) continue;
        put(key);
        put(entry);
      }
    }
    parts.push(Buffer.from([0xff]));
    // Envelopes further in are already filled by now, so their length counts too. An empty record
    // is the two bytes bf ff, its envelope says 2, and `messageSize` answers 9.
    const size = parts.slice(at + 1).reduce((sum, part) => sum + part.length, 0);
    const envelope = Buffer.from([0xd8, 0x18, 0x5a, 0, 0, 0, 0]);
    envelope.writeUInt32BE(size, 3);
    parts[at] = envelope;
  };
  put(message);
  return parts;
}

/** How long a message that begins with these bytes is; unknown as long as its head is incomplete. */
export const messageSize = (start: Buffer): number | undefined =>
  start.length < ENVELOPE ? undefined : ENVELOPE + start.readUInt32BE(3);

/**
 * Reads one value, with `at` as the cursor that all the helpers move on. Lists and records are
 * expected to be closed by ff, as the encoder writes them.
 */
export function decodeCbor(bytes: Buffer): unknown {
  let at = 0;
  const byte = (): number => bytes[at++] ?? 0;
  const take = (size: number): Buffer => {
    at += size;
    return bytes.subarray(at - size, at);
  };
  const size = (info: number): number => {
    if (info < 24) return info;
    if (info === 24) return byte();
    if (info === 25) return take(2).readUInt16BE();
    if (info === 26) return take(4).readUInt32BE();
    return Number(take(8).readBigUInt64BE());
  };
  const item = (): unknown => {
    const first = byte();
    const info = first & 31;
    switch (first >> 5) {
      case 0:
        return size(info);
      case 1:
        return -1 - size(info);
      case 2:
        // Bytes without a tag are taken as UTF-16 text; real binary comes under tag 22 below.
        return take(size(info)).toString('utf16le');
      case 3:
        return take(size(info)).toString();
      case 4: {
        const list: unknown[] = [];
        while (bytes[at] !== 0xff) list.push(item());
        at += 1;
        return list;
      }
      case 5: {
        const record: Record<string, unknown> = {};
        while (bytes[at] !== 0xff) {
          const key = `${item()}`;
          record[key] = item();
        }
        at += 1;
        return record;
      }
      case 6: {
        const binary = size(info) === 22;
        // A byte string's head follows either tag, and reading its size moves the cursor past it.
        // Under tag 22 that many bytes are the value; for an envelope the size is dropped and the
        // value inside is read.
        const inner = size(byte() & 31);
        return binary ? take(inner) : item();
      }
      default:
        if (first === 0xfb) return take(8).readDoubleBE();
        return first === 0xf5 ? true : first === 0xf4 ? false : null;
    }
  };
  return item();
}
