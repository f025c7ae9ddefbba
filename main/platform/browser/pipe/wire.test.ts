import { expect, test } from 'vitest';
import { decodeCbor, encodeCbor, messageSize } from './cbor.ts';
import { read, write } from './wire.ts';

test('messages of every kind survive the binary form', () => {
  const message = {
    id: 70_000,
    text: '结算单 ¥1,284.30 '.repeat(40),
    list: [0, 23, 24, 255, 256, 65_535, 65_536, -1, -300, 1.5, 2 ** 40, true, false, null],
    nested: { empty: {}, none: [] },
    bytes: Buffer.from(Array.from({ length: 300 }, (_, at) => at % 256)),
  };
  const bytes = Buffer.concat(encodeCbor(message));
  expect(messageSize(bytes)).toBe(bytes.length);
  expect(decodeCbor(bytes)).toEqual(message);
});

test('large byte arrays travel beside the message, each taken once', () => {
  const beside = new Map<string, Uint8Array>();
  const small = new Uint8Array([1, 2, 3]);
  const large = new Uint8Array(66_000).fill(7);
  const text = write([4, 'fs:write', [{ small, large }]], (at, bytes) => beside.set(at, bytes));
  expect(text.length).toBeLessThan(300);
  const take = (at: string): Uint8Array | undefined => {
    const bytes = beside.get(at);
    beside.delete(at);
    return bytes;
  };
  expect(read(text, take)).toEqual([4, 'fs:write', [{ small, large }]]);
  expect(() => read(text, take)).toThrow('bytes are missing');
});

test.each(['', 'null', '{}', '[1,2]', '["1","a",[]]', '[1,"a",{}]', '[1.5,"a",[]]'])(
  'not a bridge message: %s',
  (text) => {
    expect(() => read(text, () => undefined)).toThrow();
  },
);
