/*
 * Checks the ways a message is packed and unpacked: the binary form for the browser's pipe, the
 * text for the page with large bytes beside it, and large values cut into small parts. Most tests
 * make a round trip and compare the result with what went in; the last one feeds in texts that
 * have to be refused.
 */
import { expect, test } from 'vitest';
import { toParts, withPart, type Part } from '#bridge/large-values.ts';
import { decodeCbor, encodeCbor, messageSize } from './cbor.ts';
import { read, write } from './wire.ts';

// The list sits on both sides of the borders where a number's head grows: 23 and 24, 255 and 256,
// 65,535 and 65,536.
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
  // `take` has removed the bytes, so the same text can't be read a second time.
  expect(() => read(text, take)).toThrow('bytes are missing');
});

/**
 * The character takes two UTF-16 units, and the leading x shifts the pairs, so that a cut at an
 * even position falls inside one.
 */
const long = `x${'𠮷'.repeat(100_000)}`;
const rows = Array.from({ length: 20_000 }, (_, at) => ({ 客户: `客户${at}`, 金额: at * 1.25 }));

test.each<[string, unknown]>([
  ['a text that is cut inside its characters', long],
  ['large items among small ones', [1, long, undefined, { rows, after: null }, [], [rows], '']],
  ['a record of many fields', Object.fromEntries(rows.map((row) => [row.客户, row]))],
  ['columns named like what every object has', { a: long, ['__proto__']: { rows }, valueOf: long }],
])('%s is put together again from small parts', (_, whole) => {
  const texts = Array.from(toParts(whole), (part) => JSON.stringify(part));
  expect(Math.max(...texts.map((text) => text.length))).toBeLessThan(150_000);
  const joined = texts.reduce<unknown>(
    (soFar, text) => withPart(soFar, JSON.parse(text) as Part),
    undefined,
  );
  // As text, since the order of the fields is that of a table's columns.
  expect(JSON.stringify(joined) === JSON.stringify(whole)).toBe(true);
});

// The empty text already fails to parse; the others fail on the shape, the length, the id or the
// arguments.
test.each(['', 'null', '{}', '[1,2]', '["1","a",[]]', '[1,"a",{}]', '[1.5,"a",[]]'])(
  'not a bridge message: %s',
  (text) => {
    expect(() => read(text, () => undefined)).toThrow();
  },
);
