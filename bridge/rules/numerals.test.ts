import { expect, test } from 'vitest';
import { NUMERAL, valueOf } from './numerals.ts';

test.each<[string, number | undefined]>([
  ['10,000', 10_000],
  ['10,000,3', 10_000],
  ['1,234,567.89', 1_234_567.89],
  ['1.5亿', 150_000_000],
  ['1亿2000万', 120_000_000],
  ['20k', 20_000],
  ['3w', 30_000],
  ['2万5', 25_000],
  ['两万五', 25_000],
  ['两万五千', 25_000],
  ['三千五', 3500],
  ['十二', 12],
  ['一百二十万', 1_200_000],
  ['两千零五', 2005],
  ['一万亿', 1e12],
  // More or something else is meant than an amount.
  ['1万2万', undefined],
  ['二零二六', undefined],
  ['万', undefined],
])('%s is %s', (text, value) => {
  const [found = ''] = new RegExp(`^${NUMERAL}`).exec(text) ?? [];
  expect(valueOf(found)).toBe(value);
});
