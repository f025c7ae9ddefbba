/*
 * Checks the shrinking down to the bytes of the PNG, and the free part of a display with and
 * without a window manager's answer.
 */
import { inflateSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { free } from './linux.ts';
import { shrunkPng } from './shrink.ts';

test('a large picture is made to fit, and each pixel is the mean of its part', async () => {
  // Two colours side by side, each with every second pixel black.
  const [width, height] = [400, 100];
  const pixels = Buffer.alloc(width * height * 4, 255);
  for (let at = 0; at < width * height; at += 1) {
    const [x, y] = [at % width, Math.floor(at / width)];
    const light = (x + y) % 2 === 0 ? 200 : 0;
    pixels.set(x < width / 2 ? [light, 0, 0] : [0, 0, light], at * 4);
  }
  const png = await shrunkPng({ width, height, pixels }, 100, 100);
  // The scale is 400 / 100 = 4, so 100 rows become 25. Signature, chunk length and name take 16
  // bytes before the width.
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([100, 25]);
  // Before the packed rows lie 8 + 25 + 8 bytes, behind them a checksum of 4 and the last chunk of
  // 12.
  const rows = inflateSync(png.subarray(41, -16));
  expect(rows.length).toBe((100 * 3 + 1) * 25);
  expect([...rows.subarray(1, 4), ...rows.subarray(298, 301)]).toEqual([100, 0, 0, 0, 0, 100]);
});

test.each([
  [
    'a panel above both displays',
    [0, 30, 3840, 1050],
    { x: 1920, y: 30, width: 1920, height: 1050 },
  ],
  ['no window manager', [], { x: 1920, y: 0, width: 1920, height: 1080 }],
])('%s', (_, area, expected) => {
  expect(free({ x: 1920, y: 0, width: 1920, height: 1080 }, area)).toEqual(expected);
});
