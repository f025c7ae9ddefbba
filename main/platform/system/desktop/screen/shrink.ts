/*
 * Shrinks a raw picture and writes it as a PNG without any image library. shrunkPng averages the
 * pixels into rows, png compresses these and chunk frames each part of the file. Alpha is dropped
 * on the way.
 */
import { setImmediate as breathe } from 'node:timers/promises';
import { promisify } from 'node:util';
import { crc32, deflate } from 'node:zlib';

interface Picture {
  width: number;
  height: number;
  /** Red, green, blue and alpha of each pixel, row by row. */
  pixels: Uint8Array;
}

function chunk(name: string, data: Buffer): Buffer {
  // The checksum covers name and data, the length only the data.
  const named = Buffer.concat([Buffer.from(name), data]);
  const [size, check] = [Buffer.alloc(4), Buffer.alloc(4)];
  size.writeUInt32BE(data.length);
  check.writeUInt32BE(crc32(named));
  return Buffer.concat([size, named, check]);
}

/** Rows of red, green and blue, each after a zero that says "as it is". */
async function png(width: number, height: number, rows: Buffer): Promise<Buffer> {
  // The first eight bytes are room for width and height; then come 8 bits per channel and colour
  // type 2, which is RGB without alpha.
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 2, 0, 0, 0]);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  const packed = await promisify(deflate)(rows);
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', packed),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

/** The picture as PNG, made to fit: each new pixel is the mean of those it stands for. */
export async function shrunkPng(picture: Picture, most: number, highest: number): Promise<Buffer> {
  const { width, height, pixels } = picture;
  // One scale for both sides keeps the proportions, and the 1 keeps small pictures from being
  // enlarged.
  const scale = Math.max(width / most, height / highest, 1);
  const [wide, high] = [Math.round(width / scale), Math.round(height / scale)];
  const rows = Buffer.alloc((wide * 3 + 1) * high);
  let to = 0;
  for (let y = 0; y < high; y += 1) {
    // Lets other work of this process run after every 64 rows or so, since the sums would
    // otherwise hold it up.
    if (y % 64 === 63) await breathe();
    // Rounded outwards, so neighbours may share a row: at a scale of 1.5 the first takes rows 0
    // and 1, the second 1 and 2. The limit keeps the last one inside the picture.
    const [top, bottom] = [Math.floor(y * scale), Math.min(Math.ceil((y + 1) * scale), height)];
    to += 1;
    for (let x = 0; x < wide; x += 1) {
      const [left, right] = [Math.floor(x * scale), Math.min(Math.ceil((x + 1) * scale), width)];
      let [red, green, blue] = [0, 0, 0];
      for (let row = top; row < bottom; row += 1) {
        for (
          let from = (row * width + left) * 4, end = from + (right - left) * 4;
          from < end;
          from += 4
        ) {
          red += pixels[from]!;
          green += pixels[from + 1]!;
          blue += pixels[from + 2]!;
        }
      }
      const count = (bottom - top) * (right - left);
      rows[to] = red / count;
      rows[to + 1] = green / count;
      rows[to + 2] = blue / count;
      to += 3;
    }
  }
  return png(wide, high, rows);
}
