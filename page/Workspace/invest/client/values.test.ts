import { expect, test } from 'vitest';
import { anything, record } from '#page/service/requests/schema.ts';
import {
  displayPrice,
  displayValue,
  formatCount,
  formatPercentPoints,
  toPercentText,
} from './display.ts';
import { benchmarkForTicker, extractTicker, isValidTicker } from './tickers.ts';
import { extractList, figure, normalizeScore100 } from './values.ts';

test.each([
  [{ results: '很多', loops: [{}, null, 3] }, [{}]],
  [{ items: [], loops: [{ id: 1 }] }, []],
  [{ data: [{ id: 1 }, [2]] }, [{ id: 1 }]],
  [{ other: [{ id: 1 }] }, []],
  [null, []],
])('the list in %j', (value, records) =>
  expect(extractList(record({ id: anything }))(value)).toEqual(records),
);

test.each([
  [['a', '', 'b', 'c', 'd', 'e'], 'a、b、c、d'],
  [{ label: '产能', count: 3 }, '产能：3'],
  [{ start: 2025, peak: 0, complete: 2027 }, '开始 2025 / 完成 2027'],
  [{ a: null, b: [1, 2], c: false, d: { name: '甲' }, e: 5 }, 'b: 1、2；c: false；d: 甲'],
  [{}, '—'],
  [0, '0'],
])('%j reads %s', (value, text) => expect(displayValue(value)).toBe(text));

test.each([
  [10, '10.00'],
  ['10.065', '10.065'],
  [0.0034, '0.0034'],
  [0.1 + 0.2, '0.30'],
  [null, ''],
  ['', ''],
  ['停牌', '停牌'],
])('the price %j reads "%s"', (price, text) => expect(displayPrice(price)).toBe(text));

test.each([
  // The value; as a rate, as a return, as a count, as a score.
  [0.125, '12.5%', '0.1%', '0.125', 13],
  [1, '100.0%', '1.0%', '1', 100],
  [1.01, '1.0%', '1.0%', '1.01', 10],
  [' 8 ', '8.0%', '8.0%', '8', 80],
  [10.5, '10.5%', '10.5%', '10.5', 11],
  [2500, '2500.0%', '2500.0%', '2,500', 100],
  [-0.3, '-30.0%', '-0.3%', '-0.3', 0],
  [null, '0.0%', '0.0%', '0', 0],
  [undefined, '—', '—', '—', 50],
  ['1,000', '—', '—', '—', 50],
  [[5], '—', '—', '—', 50],
])('the figure %j', (value, ...texts) => {
  const forms = [toPercentText, formatPercentPoints, formatCount];
  expect([...forms.map((form) => form(figure(value))), normalizeScore100(value)]).toEqual(texts);
});

test('tickers are told from words, and each market has its benchmark', () => {
  const texts = [' qlsm ', 'ai', 'ABCDEFGH', '609101.SH', '^HSI', ''];
  expect(texts.filter(isValidTicker)).toEqual([' qlsm ', '609101.SH']);
  expect(['00700', '7901.hk', '609101', '000300.SH', 'QLSM'].map(benchmarkForTicker)).toEqual([
    '^HSI',
    '^HSI',
    '000300.SH',
    '000300.SH',
    'SPY',
  ]);
});

test.each([
  [{ symbol: ' qlsm', related_tickers: ['AAA'] }, 'QLSM'],
  [{ ticker: '待定', related_tickers: ['AI', { code: '609101' }] }, '609101'],
  [{ tickers: { 启澜: { symbol: 'QLSM' } } }, 'QLSM'],
  [{ tickers: 'INC，07901.HK BBB' }, '07901.HK'],
  [{ title: 'AI 算力看好QLSM，而非 H100' }, 'QLSM'],
  [{ title: 'AI 算力', code: 609101 }, ''],
])('the ticker of %j', (candidate, ticker) => expect(extractTicker(candidate)).toBe(ticker));
