import { constants, inflateSync } from 'node:zlib';
import { TOO_LARGE_UNPACKED, Unreadable } from './content.ts';

const MAX_UNPACKED = 128 * 2 ** 20;

/** Pages and their character tables are packed so. Pictures and fonts say more about themselves. */
const TEXT_STREAM =
  /obj\s*<<\s*(?=[^>]*Flate)(\/Length[\d\sR]+|\/Filter[\s[]*\/FlateDecode[\s\]]*){2}>>\s*$/;

function breaksOff(bytes: Buffer): boolean {
  const end = Math.max(...['%%EOF', 'startxref', 'trailer'].map((word) => bytes.lastIndexOf(word)));
  return end < bytes.lastIndexOf('endobj');
}

function* textStreams(bytes: Buffer): Generator<Buffer> {
  for (let at = bytes.indexOf('stream'); at >= 0; at = bytes.indexOf('stream', at + 1)) {
    if (!TEXT_STREAM.test(bytes.toString('latin1', Math.max(at - 100, 0), at))) continue;
    const start = at + /^stream *\r?\n?/.exec(bytes.toString('latin1', at, at + 12))![0].length;
    let end = bytes.indexOf('endstream', start);
    if (end < 0) return;
    while (bytes[end - 1] === 0x0a || bytes[end - 1] === 0x0d) end -= 1;
    yield bytes.subarray(start, end);
  }
}

/** The library would give what it can find in half a download, or on a damaged page, as the whole document. */
export function refuseDamaged(bytes: Buffer): void {
  if (!bytes.subarray(0, 1024).includes('%PDF-') || breaksOff(bytes)) {
    throw new Error('no whole PDF');
  }
  if (bytes.includes('/Encrypt')) return;
  try {
    // Some writers leave the checksum out, which is no damage.
    const options = { finishFlush: constants.Z_SYNC_FLUSH, maxOutputLength: MAX_UNPACKED };
    for (const stream of textStreams(bytes)) inflateSync(stream, options);
  } catch (error) {
    const tooLarge = (error as NodeJS.ErrnoException).code === 'ERR_BUFFER_TOO_LARGE';
    throw tooLarge ? new Unreadable(TOO_LARGE_UNPACKED) : error;
  }
}
