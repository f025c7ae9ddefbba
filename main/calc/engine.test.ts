/*
 * Tests what the calculators share: reading flags and numbers, rounding, and the way from a bridge
 * call to JSON text. A platform in memory stands in for the real one and is set up anew for each
 * test, before the channels register on it. The date is fixed because some results depend on it.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { usePlatform } from '../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../platform/memory.ts';
import { num, parseArgs } from './args.ts';
import { setupLocalCalcIPC } from './channels.ts';
import { getAvailableCalcs, runCalc } from './engine.ts';
import { cents, round } from './money.ts';

const NAMES = getAvailableCalcs();

// Some reliefs end with 2027: the figures are those of a day before.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] }));
afterEach(() => vi.useRealTimers());

let desktop: MemoryPlatform;
beforeEach(() => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupLocalCalcIPC();
});

// An empty text counts as no value, so its flag becomes a switch. '-0.1' has a single dash and is
// a value; stray words are passed over, and the later of two equal flags wins.
test.each([
  [['--amount', '--rate', '0.1'], { amount: true, rate: '0.1' }],
  [['--amount', '', '--rate', '-0.1'], { amount: true, rate: '-0.1' }],
  [['--salary', '9000', 'stray', '--salary', '12000'], { salary: '12000' }],
])('%j is read as %j', (args, flags) => {
  expect(Object.fromEntries(parseArgs(args))).toEqual(flags);
});

// A default of 7 tells a fallback from a number really read. '1e999' looks like a decimal but
// overflows to Infinity, so it falls back too.
test.each([
  ['12.50', 12.5],
  [' -1e3 ', -1000],
  ['.5', 0.5],
  ['1,000', 7],
  ['0x10', 7],
  ['Infinity', 7],
  ['1e999', 7],
  ['  ', 7],
  [true as const, 7],
  [undefined, 7],
])('the number in %j is %j', (text, value) => {
  expect(num(text, 7)).toBe(value);
});

test('rounding goes by the binary value, money to the true cent', () => {
  // 1.005 × 100 is slightly below 100.5 in floating point, so round gives 1 where cents gives
  // 1.01. A negative half goes up: -2.5 becomes -2.
  expect([round(2.675), round(1.005), round(-2.5, 0)]).toEqual([2.68, 1, -2]);
  expect([cents(1.005), cents(11 * 0.015), cents(0.1 + 0.2), cents(1.0049)]).toEqual([
    1.01, 0.17, 0.3, 1,
  ]);
});

describe('over the bridge', () => {
  test('a calculator answers its record as indented JSON text', async () => {
    // A calculator that answers with an error record has still run: success is true, and the error
    // is inside the text.
    const answer = await desktop.call('calc:run', 'calc_litigation_fee', ['--amount', '0']);
    expect(answer).toEqual({ success: true, result: '{\n  "error": "标的额必须大于 0"\n}' });
    expect(await desktop.call('calc:available')).toEqual(NAMES);
    expect(await desktop.call('calc:pythonAvailable')).toBe(true);
  });

  const listed = `，可用: ${NAMES.join(', ')}`;
  // The last row passes both checks; its refusal comes from the calculator itself and still
  // arrives as a failed run.
  test.each([
    ['', [], '无效的计算器名称'],
    [5, [], '无效的计算器名称'],
    ['calc_bmi', [], `计算器不在白名单中: calc_bmi${listed}`],
    ['constructor', [], `计算器不在白名单中: constructor${listed}`],
    ['calc_iit', { salary: 10_000 }, '参数必须为字符串数组'],
    ['calc_iit', ['--bonus', 5], '参数必须为字符串数组'],
    ['calc_statute', ['--case-type', 'labor'], expect.stringContaining('起算日期无效')],
  ])('%j with %j is refused', async (name, args, error) => {
    expect(await desktop.call('calc:run', name, args)).toEqual({ success: false, error });
  });

  // Form words count as in the form: insurance of 1000 a month weighs the same as a yearly
  // deduction of 12000, hence 2280 twice.
  test.each<[string, string[], object]>([
    ['calc_iit', ['--salary', '10000'], { annual_income: '120000', tax: '3480' }],
    ['calc_iit', ['--salary', '10000', '--insurance', '1000'], { tax: '2280' }],
    ['calc_iit', ['--salary', '10000', '--other-deduction', '12000'], { tax: '2280' }],
    ['calc_iit', ['--annual-income', '120000'], { tax: '3480' }],
    ['calc_vat', ['surcharge', '--amount', '113', '--rate', '0.13'], { vat_payable: '13' }],
    // A year that was typed and deleted
    [
      'calc_vat',
      ['small', '--amount', '290000', '--rate', '0.03', '--period', 'quarterly', '--year', '0'],
      { vat_payable: '0' },
    ],
    [
      'calc_labor_compensation',
      ['--salary', '9000', '--work_years', '2', '--type', 'mutual'],
      { total_compensation: '18000' },
    ],
    ['calc_cost_tax', ['--amount', '100', '--tax_rate', '0.09'], { amount: '109', vat: '9' }],
  ])('%s takes %j, also in the words of its form', (name, args, result) => {
    const answer = runCalc(name, args);
    // A refused run becomes an empty record, which matches none of the expected fields and fails
    // the test.
    expect(JSON.parse(answer.success ? answer.result : '{}')).toMatchObject(result);
  });

  test('every calculator takes an empty list, and nothing of Object counts as a table row', () => {
    expect(NAMES.filter((name) => !runCalc(name, []).success)).toEqual([]);
    // Called directly, past the channel's name check, so runCalc has to refuse the inherited name
    // itself.
    expect(runCalc('toString', [])).toEqual({ success: false, error: '未知的计算器: toString' });
  });
});
