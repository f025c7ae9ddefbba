import { expect, test } from 'vitest';
import { aggregateErpOrders } from './aggregate.ts';
import { parseOrderCsv } from './parse.ts';

test.each([
  ['"1,234,567.5"', 1_234_567.5],
  ['￥1，280.5', 1280.5],
  ['¥100', 100],
  ['"￥ 1,000元"', 1000],
  ['(5)', -5],
  ['105万', 1_050_000],
  ['1e3', 1000],
  ['-', 0],
  ['Infinity', 0],
  ['1e308', 0],
  ['', 0],
])('a commission of %s is %s', (cell, amount) => {
  expect(parseOrderCsv(`金额,佣金\n1,${cell}`).rows[0]?.commission).toBe(amount);
});

test('an amount that cannot be read is told, unlike a dash', () => {
  const { rows, unread } = parseOrderCsv('金额,佣金,退款\n100,约 5,-\n100,3元/件,——');
  expect(rows).toMatchObject([{ commission: 0 }, { commission: 0 }]);
  expect(unread).toEqual(['约 5', '3元/件']);
});

test('heads in any case, the first filled alias, and lines without an amount counted as dropped', () => {
  const { rows, dropped } = parseOrderCsv(
    [
      'OrderID, Brand ,品牌,GMV,金额,Refund',
      'A1,"青禾, 食品",别名,10,99,',
      ',,北辰,,0,30',
      'A3,青禾,,abc,99,',
      '',
      'A4,青禾,,-50',
      'A5',
    ].join('\r\n'),
  );
  expect(rows).toMatchObject([
    { orderId: 'A1', brandName: '青禾, 食品', gmv: 10, status: 'paid' },
    { orderId: 'row-2', brandName: '北辰', gmv: 0, refundAmount: 30 },
  ]);
  expect(dropped).toBe(3);
});

test('orders add up by brand and month, however the date is written and however many they are', () => {
  const dates = ['2024-03-31 23:59', '2024/3/8', '2024.03.01', '2024年3月8日'];
  const lines = dates
    .map((date) => `青禾,${date},0.1,0.07,0.01\n`)
    .join('')
    .repeat(2500);
  const { rows } = parseOrderCsv(`品牌,日期,金额,佣金,退款\n${lines}青禾,2024/11/1,5`);
  expect([...aggregateErpOrders(rows)]).toEqual([
    ['青禾|2024-03', { gmv: 1000, commission: 700, deductions: 100 }],
    ['青禾|2024-11', { gmv: 5, commission: 0, deductions: 0 }],
  ]);
});
