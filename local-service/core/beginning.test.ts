/*
 * Checks `beginningOf` at each limit: a number the limit would split is dropped whole, unless
 * nothing else would be left.
 */
import { expect, test } from 'vitest';
import { beginningOf } from './beginning.ts';

test.each([
  ['单价人民币 486,000 元', 12, '单价人民币 …'],
  ['单价人民币 486,000，含税', 13, '单价人民币 486,000…'],
  ['租金 486 万元', 6, '租金 …'],
  ['租金486万元', 5, '租金…'],
  ['甲方委托乙方', 4, '甲方委托…'],
  ['甲方𠮷', 3, '甲方…'],
  ['1234567890', 4, '1234…'],
  ['甲方', 2, '甲方'],
])('%s, quoted up to %i characters', (text, most, quoted) => {
  expect(beginningOf(text, most)).toBe(quoted);
});
