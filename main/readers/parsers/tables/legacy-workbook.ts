import { CFB } from '@e965/xlsx';
import { isCompoundFile, refuseEncrypted } from '../office-file.ts';

const container = CFB as {
  parse: (bytes: Buffer) => unknown;
  find: (file: unknown, name: string) => { content: Uint8Array } | null;
};

/** The first of these parts that a file of the old formats has. */
export function streamIn(bytes: Buffer, ...names: string[]): Buffer {
  const file = container.parse(bytes);
  const found = names.map((name) => container.find(file, name)).find(Boolean);
  return Buffer.from(found?.content ?? []);
}

const BEGINS = new Set([0x0009, 0x0209, 0x0409, 0x0809]);
const END = 0x000a;

/** The first versions of Excel wrote their records without a container. */
export const isLegacyWorkbook = (bytes: Buffer): boolean =>
  isCompoundFile(bytes) || (bytes.length > 4 && BEGINS.has(bytes.readUInt16LE()) && bytes[3] === 0);

/** Of a sheet that breaks off or has a hole, the library would give the rest and say nothing. */
function isWhole(records: Buffer): boolean {
  let open = 0;
  for (let at = 0; at + 4 <= records.length; at += 4 + records.readUInt16LE(at + 2)) {
    const type = records.readUInt16LE(at);
    if (BEGINS.has(type)) open += 1;
    // What follows the last sheet is filling.
    else if (open === 0) return at > 0;
    else if (type === END) open -= 1;
    else if (records.readUInt32LE(at) === 0) return false;
  }
  return open === 0 && records.length > 4;
}

/** The records of an `.xls` file, without its properties: damaged ones keep the library busy for minutes. */
export function recordsOf(bytes: Buffer): Buffer {
  refuseEncrypted(bytes);
  const records = isCompoundFile(bytes) ? streamIn(bytes, '/Workbook', '/Book') : bytes;
  if (!isWhole(records)) throw new Error('the records break off');
  return records;
}
