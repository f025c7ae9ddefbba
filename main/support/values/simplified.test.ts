/*
 * Checks on short sentences the conversion to simplified characters and the detection of
 * traditional ones.
 */
import { expect, test } from 'vitest';
import { isTraditional, simplified } from './simplified.ts';

test.each([
  ['內地公司銷售額 100 萬，增值稅要交多少？', '内地公司销售额 100 万，增值税要交多少？'],
  ['訴訟標的額後來徵收，關係', '诉讼标的额后来征收，关系'],
  ['著作权 and 简体字 stay', '著作权 and 简体字 stay'],
])('%s', (text, expected) => {
  expect(simplified(text)).toBe(expected);
});

// Traditional characters in a name alone don't count: the words around it decide.
test.each([
  ['公司要唔要審計？', true],
  ['請審查這份合約，對方是 Kai Ming Ltd', true],
  ['香港陳大文先生的合同怎么审', false],
  ['致啟明貿易有限公司：请于本月底前付款', false],
  ['你好', false],
])('%s is written in traditional characters: %s', (text, expected) => {
  expect(isTraditional(text)).toBe(expected);
});
