/*
 * Checks how `tableParts` shares out 450 points among columns and when it splits a table, using
 * single-row tables.
 */
import { expect, test } from 'vitest';
import { table, tableParts } from './table.ts';
import { many } from '../testing/samples.ts';

const room = { width: 450, fontSize: 10, inset: 8, mostColumns: 20 };
const partsFor = (row: unknown[]) =>
  tableParts(table.parse({ headers: many(row.length, String), rows: [row] }), room);

test('a column grows for a figure that would break, at the cost of the others', () => {
  const [part, ...more] = partsFor(['应收账款', '-128,456,789.12', 0.1 + 0.2, '', '', '', '']);
  const [first = 0, amount] = part?.widths ?? [];
  expect(more).toEqual([]);
  expect(amount).toBeGreaterThan(90);
  // The figure needs about 95 points, so the other six columns share the rest at about 59 each,
  // above the 48 kept for words.
  expect(first * 6 + amount!).toBeCloseTo(450);
  expect(part?.rows[0]?.[2]).toBe('0.3');
});

test('figures that cannot stand side by side go into several tables, each saying whose row it is', () => {
  const months = many(12, (n) => `${n},234,567.89`);
  const rows = partsFor(['收入', ...months]).flatMap((part) => part.rows);
  expect(rows.map(([first]) => first)).toEqual(['收入', '收入', '收入']);
  expect(rows.flatMap((row) => row.slice(1))).toEqual(months);
  // A bare number doesn't say whose row it is, so the name beside it is repeated too.
  const people = partsFor([7, '陈喆', ...months]).map((part) => part.rows[0]?.slice(0, 2));
  expect(people).toEqual(many(3, () => ['7', '陈喆']));
  // Each figure needs about 198 points: two fit into 450, three don't.
  expect(partsFor(many(3, () => `（￥${'9'.repeat(21)}）万元`))).toHaveLength(2);
});
