import { once } from 'node:events';
import { buffer } from 'node:stream/consumers';
import { crc32, createDeflateRaw } from 'node:zlib';

/** The content of a file, in pieces as they are made. */
export type Part = Iterable<string | Uint8Array>;

interface Packed {
  name: Buffer;
  data: Buffer;
  checksum: number;
  size: number;
}

/** A larger effort saves little on sheets and costs seconds. */
const LEVEL = 3;
const VERSION = 20;
const UTF8_NAMES = 0x0800;
const DEFLATED = 8;
/** 1 January 1980, the first day that the format knows: the same content gives the same file. */
const FIRST_DAY = 0x0021;

/** The system compresses one piece while the next is made. */
async function pack(name: string, part: Part): Promise<Packed> {
  const deflate = createDeflateRaw({ level: LEVEL, chunkSize: 2 ** 18 });
  const data = buffer(deflate);
  let [checksum, size] = [0, 0];
  for (const piece of part) {
    const bytes = typeof piece === 'string' ? Buffer.from(piece) : piece;
    checksum = crc32(bytes, checksum);
    size += bytes.length;
    if (!deflate.write(bytes)) await once(deflate, 'drain');
  }
  deflate.end();
  return { name: Buffer.from(name), data: await data, checksum, size };
}

/** What the entry itself and the directory at the end say alike. */
function facts({ name, data, checksum, size }: Packed): Buffer {
  const bytes = Buffer.alloc(26);
  bytes.writeUInt16LE(VERSION, 0);
  bytes.writeUInt16LE(UTF8_NAMES, 2);
  bytes.writeUInt16LE(DEFLATED, 4);
  bytes.writeUInt16LE(FIRST_DAY, 8);
  bytes.writeUInt32LE(checksum, 10);
  bytes.writeUInt32LE(data.length, 14);
  bytes.writeUInt32LE(size, 18);
  bytes.writeUInt16LE(name.length, 22);
  return bytes;
}

const signature = (mark: string): Buffer => Buffer.from(`PK${mark}`, 'latin1');

/** An archive of text parts, in the order in which they are given. */
export async function zipParts(parts: Iterable<[name: string, part: Part]>): Promise<Uint8Array> {
  const entries: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  let count = 0;
  for (const [name, part] of parts) {
    const packed = await pack(name, part);
    const entry = [signature('\x03\x04'), facts(packed), packed.name, packed.data];
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    const version = Buffer.alloc(2);
    version.writeUInt16LE(VERSION);
    directory.push(signature('\x01\x02'), version, facts(packed), place, packed.name);
    entries.push(...entry);
    offset += entry.reduce((sum, { length }) => sum + length, 0);
    count += 1;
  }
  const end = Buffer.alloc(18);
  end.writeUInt16LE(count, 4);
  end.writeUInt16LE(count, 6);
  end.writeUInt32LE(
    directory.reduce((sum, { length }) => sum + length, 0),
    8,
  );
  end.writeUInt32LE(offset, 12);
  return new Uint8Array(Buffer.concat([...entries, ...directory, signature('\x05\x06'), end]));
}
