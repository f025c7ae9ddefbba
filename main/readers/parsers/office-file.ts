import { crc32, inflateRawSync } from 'node:zlib';
import { fromBufferPromise, type Entry } from 'yauzl';
import { archiveOf } from '../../support/files/zip.ts';
import { NEEDS_PASSWORD, TOO_LARGE_UNPACKED, Unreadable } from './content.ts';

const MAX_UNPACKED = 256 * 2 ** 20;
const MAX_ENTRIES = 20_000;

export const isZip = (bytes: Buffer): boolean => bytes.toString('latin1', 0, 2) === 'PK';

/** The container of `.xls` and `.doc`, and of the newer formats once they have a password. */
export const isCompoundFile = (bytes: Buffer): boolean =>
  bytes.toString('hex', 0, 8) === 'd0cf11e0a1b11ae1';

export function refuseEncrypted(bytes: Buffer): void {
  if (isCompoundFile(bytes) && bytes.includes('EncryptedPackage', 0, 'utf16le')) {
    throw new Unreadable(NEEDS_PASSWORD);
  }
}

/** No honest document of some size shrinks this much. */
const isBomb = ({ uncompressedSize, compressedSize }: Entry): boolean =>
  uncompressedSize > 32 * 2 ** 20 && uncompressedSize > compressedSize * 200;

/** Never yields more bytes than the entry declares, so the declared sizes can be trusted. */
function inflate(entry: Entry, packed: Buffer): Buffer {
  const size = entry.uncompressedSize;
  if (entry.compressionMethod === 0) return packed;
  try {
    return inflateRawSync(packed, { maxOutputLength: size + 1, chunkSize: Math.max(size + 1, 64) });
  } catch (error) {
    const tooLarge = (error as NodeJS.ErrnoException).code === 'ERR_BUFFER_TOO_LARGE';
    throw tooLarge ? new Unreadable('文件已损坏：解压后的内容超出其声明的大小') : error;
  }
}

/** The parts of a workbook or Word file by name, each checked for size and damage. Pictures hold no text and are left out. */
export async function unpackParts(bytes: Buffer): Promise<Map<string, Buffer>> {
  const zip = await fromBufferPromise(bytes, { decodeStrings: false });
  if (zip.entryCount > MAX_ENTRIES) throw new Unreadable(TOO_LARGE_UNPACKED);
  const parts = new Map<string, Buffer>();
  let total = 0;
  for await (const entry of zip.eachEntry()) {
    if (entry.isEncrypted()) throw new Unreadable(NEEDS_PASSWORD);
    total += entry.uncompressedSize;
    if (total > MAX_UNPACKED || isBomb(entry)) throw new Unreadable(TOO_LARGE_UNPACKED);
    const name = entry.fileNameRaw.toString().replaceAll('\\', '/');
    if (/\/$|\/(media|embeddings)\//.test(name)) continue;
    const { fileDataStart } = await zip.readLocalFileHeaderPromise(entry, { minimal: true });
    const part = inflate(
      entry,
      bytes.subarray(fileDataStart, fileDataStart + entry.compressedSize),
    );
    if (crc32(part) !== entry.crc32) throw new Error(`wrong checksum of ${name}`);
    parts.set(name, part);
  }
  return parts;
}

/** An archive without compression: the library that gets it sees only what was checked, and inflates nothing. */
export function repack(parts: Map<string, Buffer>): Buffer {
  return archiveOf(
    Array.from(parts, ([name, data]) => ({
      name,
      data,
      checksum: crc32(data),
      size: data.length,
      deflated: false,
    })),
  );
}

/** The libraries read what there is of a part that breaks off, and say nothing. */
export const isClosed = (part: Buffer, root: string): boolean =>
  new RegExp(`</(\\w+:)?${root}\\s*>|${root}\\b[^<>]*/>`).test(
    part.subarray(-4096).toString().replaceAll('\0', ''),
  );
