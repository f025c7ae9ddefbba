import { expect, test } from 'vitest';
import { order } from './orders.ts';

test.each([
  ['请每天下午 6 点半提醒我打卡。', { cron_expr: '30 18 * * *' }],
  ['每周日 08:05 提醒我备份', { cron_expr: '5 8 * * 0' }],
  ['每月 5 日 9 点提醒我报税', { cron_expr: '0 9 5 * *' }],
  ['90 天后提醒我续约', { job_type: 'once', delay_ms: 7_776_000_000 }],
])('%s', (sentence, params) => {
  expect(order(sentence)?.actions?.[0]?.params).toMatchObject(params);
});

test.each([
  '记住：我不是小规模',
  '记住：我司是一般纳税人',
  '记住：我们公司不再是小规模，是一般纳税人',
])('%s names nothing', (sentence) => {
  expect(order(sentence)).toBeUndefined();
});

test('a sentence inside of a longer text is no order', () => {
  expect(order('请审查以下合同\n\n---\n每天 9 点提醒我付款')).toBeUndefined();
});
