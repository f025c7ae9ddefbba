/*
 * Follows order files from their text to monthly sums. Parsing has to tell orders from closed
 * ones, total lines and lines without an amount; adding up then has to keep an unknown amount from
 * passing as 0. The tables go through the parser instead of calling the amount and status checks
 * directly, so they also cover how a cell reaches them.
 */
import { expect, test } from 'vitest';
import { aggregateErpOrders } from './aggregate.ts';
import { parseOrderCsv } from './parse.ts';

// Null means there is a figure nobody can be sure of, undefined an empty cell, and 0 a cell that
// says there is none. In 128.5（单位：万元） the remark contains 万, which changes the amount, so the
// 128.5 is not taken.
test.each([
  ['"1,234,567.5"', 1_234_567.5],
  ['￥1，280.5', 1280.5],
  ['¥100', 100],
  ['"￥ 1,000元"', 1000],
  ['(5)', -5],
  ['105万', 1_050_000],
  ['1e3', 1000],
  ['-', 0],
  ['无', 0],
  // What only says more about the amount
  ['128.5（含运费）', 128.5],
  ['128.5 (含运费)', 128.5],
  ['99.00/件', 99],
  ['"¥1,280元，已付"', 1280],
  ['-20.5（冲回）', -20.5],
  // Nobody knows which amount is meant
  ['3万多', null],
  ['128.5（单位：万元）', null],
  ['12 34', null],
  ['100-200', null],
  ['100（2件）', null],
  ['约 100', null],
  ['5%', null],
  ['12.00 USD', null],
  ['3千左右', null],
  ['不详', null],
  ['Infinity', null],
  ['1e308', null],
  ['', undefined],
])('a commission of %s is %s', (cell, amount) => {
  // The amount of 1 keeps the line from being dropped, whatever the commission turns out to be.
  const { rows, unread } = parseOrderCsv(`金额,佣金\n1,${cell}`);
  expect(rows[0]?.commission).toBe(amount);
  expect(unread).toEqual(amount === null ? [cell] : []);
});

// The words just before the status word decide: 退款已关闭 closes a refund and the order stands, while
// in 退款成功，交易关闭 it is 交易 that comes before 关闭.
test.each([
  ['交易关闭', true],
  ['已取消', true],
  ['未付款，已取消', true],
  ['取消成功', true],
  ['已作废', true],
  ['TRADE_CLOSED', true],
  ['Cancelled', true],
  ['canceled_by_buyer', true],
  ['void', true],
  ['超时未付款，交易失败', true],
  ['未付款自动取消', true],
  ['退款成功，交易关闭', true],
  ['交易成功', false],
  ['已退款', false],
  ['部分取消', false],
  ['申请取消', false],
  ['取消中', false],
  ['退款关闭', false],
  ['退款已关闭', false],
  ['售后已取消', false],
  ['退款申请已关闭', false],
  ['取消退款', false],
  ['取消被拒绝', false],
  ['已发货（不可取消）', false],
  ['partially_cancelled', false],
  ['return closed', false],
  ['paid', false],
  ['', false],
])('an order that is “%s” is left out: %s', (status, out) => {
  // A closed order is counted apart from dropped lines, so the user is not told that its amount
  // was missing.
  const { rows, closed, dropped } = parseOrderCsv(`金额,订单状态\n1,${status}`);
  expect([rows.length, closed, dropped]).toEqual(out ? [0, 1, 0] : [1, 0, 0]);
});

test('the lines with the totals are no orders', () => {
  const { rows, dropped } = parseOrderCsv(
    '订单号,品牌,日期,金额\n1,青禾,2024-03-01,100\n,青禾,小计,100\n合计：,,,100',
  );
  expect(rows.map(({ gmv }) => gmv)).toEqual([100]);
  // Total lines are left out without being counted, since skipping them loses no order.
  expect(dropped).toBe(0);
});

test('a sum is known only when all of its amounts are', () => {
  const march = (head: string, ...lines: string[]) =>
    parseOrderCsv(
      [`品牌,日期,${head}`, ...lines.map((line) => `青禾,2024-03-01,${line}`)].join('\n'),
    ).rows;
  const sums = (...rows: ReturnType<typeof march>) => [...aggregateErpOrders(rows).values()][0];
  const whole = march('金额,佣金,退款', '100,4,10', '50,,');
  // The empty commission of the second line counts as 0 because the first line has one: 4 + 0 = 4.
  expect(sums(...whole)).toEqual({ gmv: 150, commission: 4, refunds: 10 });
  // A file without these columns makes both sums unknown for the month, even though the other file
  // gave them.
  expect(sums(...whole, ...march('金额', '50'))).toEqual({
    gmv: 200,
    commission: null,
    refunds: null,
  });
  // With each commission empty the sum is unknown. A single written 0, as in the next check, is
  // enough to make it 0.
  expect(sums(...march('金额,佣金', '100,', '50,'))).toMatchObject({ commission: null });
  expect(sums(...march('金额,佣金', '100,0', '50,'))).toMatchObject({ commission: 0 });
  expect(sums(...whole, ...march('金额,佣金,退款', '100-200,4,0'))).toMatchObject({ gmv: null });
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
  // A line without an order number is named by its place, here row-2. The cell 青禾, 食品 comes from
  // Brand, which is filled and so goes before 品牌.
  expect(rows).toMatchObject([
    { orderId: 'A1', brandName: '青禾, 食品', gmv: 10, status: 'paid' },
    { orderId: 'row-2', brandName: '北辰', gmv: 0, refundAmount: 30 },
  ]);
  // These are A3, A4 and A5; the blank line is not counted. A3 shows that an unreadable GMV is not
  // replaced by the 99 in the next alias.
  expect(dropped).toBe(3);
});

test('orders add up by brand and month, however the date is written and however many they are', () => {
  // Five spellings of days in March 2024, which must end in one group.
  const dates = ['2024-03-31 23:59', '2024/3/8', '2024.03.01', '2024年3月8日', '20240318'];
  const lines = dates
    .map((date) => `青禾,${date},0.1,0.07,0.01\n`)
    .join('')
    .repeat(2000);
  const { rows } = parseOrderCsv(`品牌,日期,金额,佣金,退款\n${lines}青禾,2024/11/1,5`);
  // The 10,000 March lines of 0.1 have to give exactly 1000, which plain floating-point addition
  // would miss. November has no commission in its one line, so that sum is null while its refunds
  // are 0.
  expect([...aggregateErpOrders(rows)]).toEqual([
    ['青禾|2024-03', { gmv: 1000, commission: 700, refunds: 100 }],
    ['青禾|2024-11', { gmv: 5, commission: null, refunds: 0 }],
  ]);
});
