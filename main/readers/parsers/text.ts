import { chineseEncodingOf } from '#bridge/rules/chinese-encoding.ts';
import { withHongKongCharacters } from './hong-kong-characters.ts';

const SAMPLE = 65_536;

const count = (text: string, pattern: RegExp): number =>
  text.length - text.replace(pattern, '').length;

/** With stray zero bytes in it: sound UTF-8, or one that would be full of Korean and the like as UTF-16. */
function isOtherText(sample: Buffer, wide: string): boolean {
  const readAs = (encoding: string) => new TextDecoder(encoding).decode(sample, { stream: true });
  if (!readAs('utf-8').includes('\ufffd')) return true;
  const text = readAs(wide);
  return count(text, /[\ua000-\ufeff]+/g) > text.length / 50;
}

/** 一 has a zero byte too, on the other side than the rest, and beside it an N. */
const N = 0x4e;

/** Without a mark, UTF-16 shows in the zero bytes of its digits, commas and line ends: all on one side. */
function utf16Of(bytes: Buffer): string | undefined {
  const mark = bytes.toString('hex', 0, 2);
  if (mark === 'fffe') return 'utf-16le';
  if (mark === 'feff') return 'utf-16be';
  const sample = bytes.subarray(0, SAMPLE);
  const [even, odd] = [0, 1].map(
    (side) =>
      sample.filter((byte, at) => byte === 0 && at % 2 === side && sample[at ^ 1] !== N).length,
  ) as [number, number];
  const zeros = even + odd;
  if (zeros < 2 || Math.max(even, odd) <= Math.min(even, odd) * 3) return undefined;
  const wide = odd > even ? 'utf-16le' : 'utf-16be';
  return zeros < sample.length / 10 && isOtherText(sample, wide) ? undefined : wide;
}

function decode(bytes: Buffer): string {
  const wide = utf16Of(bytes);
  if (wide) return new TextDecoder(wide).decode(bytes);
  const text = new TextDecoder().decode(bytes);
  if (!text.includes('\ufffd') || bytes.toString('hex', 0, 3) === 'efbbbf') return text;
  // UTF-8 with a few broken characters is still UTF-8; read as UTF-8, most of a GBK text is broken.
  const broken = count(text, /\ufffd+/g);
  if (count(text, /[\u0800-\ufffc]+/g) > broken * 4) return text;
  const encoding = chineseEncodingOf(bytes);
  const old = new TextDecoder(encoding).decode(bytes).replace(/^\ufeff/, '');
  return encoding === 'big5' ? withHongKongCharacters(old) : old;
}

/** UTF-8, UTF-16, or what Windows writes in mainland China or Hong Kong, whichever the bytes are. */
export function decodeText(bytes: Buffer): string {
  const text = decode(bytes);
  const sample = text.slice(0, SAMPLE);
  // oxlint-disable-next-line no-control-regex -- they are what tells noise from text
  if (count(sample, /[\0-\x08\x0e-\x19\x1c-\x1f\ufffd]+/g) > Math.max(2, sample.length / 20)) {
    throw new Error('noise, not text');
  }
  return text;
}
