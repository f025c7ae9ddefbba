import { expect, test } from 'vitest';
import { simplified } from './simplified.ts';

test.each([
  ['內地公司銷售額 100 萬，增值稅要交多少？', '内地公司销售额 100 万，增值税要交多少？'],
  ['訴訟標的額後來徵收，關係', '诉讼标的额后来征收，关系'],
  ['著作权 and 简体字 stay', '著作权 and 简体字 stay'],
])('%s', (text, expected) => {
  expect(simplified(text)).toBe(expected);
});
