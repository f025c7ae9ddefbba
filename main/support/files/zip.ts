import { buffer } from 'node:stream/consumers';
import { crc32, createDeflateRaw } from 'node:zlib';

/** The content of a file, in pieces as they are made. */
export type Part = Iterable<string | Uint8Array>;

/** A file as it stands in the archive. */
export interface Entry {
  name: string;
  data: Uint8Array;
  /** Of the content. */
  checksum: number;
  size: number;
  deflated: boolean;
}

/** A larger effort saves a few hundredths on sheets and costs seconds. */
const LEVEL = 1;
const VERSION = 20;
const UTF8_NAMES = 0x0800;
const DEFLATED = 8;
/** 1 January 1980, the first day that the format knows: the same content gives the same file. */
const FIRST_DAY = 0x0021;

/** The system compresses one piece while the next is made. */
async function pack(name: string, part: Part): Promise<Entry> {
  const deflate = createDeflateRaw({ level: LEVEL, chunkSize: 2 ** 18 });
  const data = buffer(deflate);
  let [checksum, size] = [0, 0];
  let compressed: Promise<void> | undefined;
  for (const piece of part) {
    const bytes = typeof piece === 'string' ? Buffer.from(piece) : piece;
    checksum = crc32(bytes, checksum);
    size += bytes.length;
    await compressed;
    compressed = new Promise((resolve) => void deflate.write(bytes, () => resolve()));
  }
  deflate.end();
  return { name, data: await data, checksum, size, deflated: true };
}

/** What the entry itself and the directory at the end say alike. */
function factsOf({ name, data, checksum, size, deflated }: Entry): Buffer {
  const bytes = Buffer.alloc(26);
  bytes.writeUInt16LE(VERSION, 0);
  bytes.writeUInt16LE(UTF8_NAMES, 2);
  bytes.writeUInt16LE(deflated ? DEFLATED : 0, 4);
  bytes.writeUInt16LE(FIRST_DAY, 8);
  bytes.writeUInt32LE(checksum, 10);
  bytes.writeUInt32LE(data.length, 14);
  bytes.writeUInt32LE(size, 18);
  bytes.writeUInt16LE(Buffer.byteLength(name), 22);
  return bytes;
}

const signature = (mark: string): Buffer => Buffer.from(`PK${mark}`, 'latin1');

export function archiveOf(entries: Entry[]): Buffer {
  const files: Uint8Array[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const entry of entries) {
    const [facts, name] = [factsOf(entry), Buffer.from(entry.name)];
    files.push(signature('\x03\x04'), facts, name, entry.data);
    const [version, place] = [Buffer.alloc(2), Buffer.alloc(14)];
    version.writeUInt16LE(VERSION);
    place.writeUInt32LE(offset, 10);
    directory.push(signature('\x01\x02'), version, facts, place, name);
    offset += 4 + facts.length + name.length + entry.data.length;
  }
  const end = Buffer.alloc(18);
  end.writeUInt16LE(entries.length, 4);
  end.writeUInt16LE(entries.length, 6);
  end.writeUInt32LE(Buffer.concat(directory).length, 8);
  end.writeUInt32LE(offset, 12);
  return Buffer.concat([...files, ...directory, signature('\x05\x06'), end]);
}

/** An archive of files that are made while it is written, in the order in which they are given. */
export async function zipParts(parts: Iterable<[name: string, part: Part]>): Promise<Uint8Array> {
  const entries: Entry[] = [];
  for (const [name, part] of parts) entries.push(await pack(name, part));
  return archiveOf(entries);
}
