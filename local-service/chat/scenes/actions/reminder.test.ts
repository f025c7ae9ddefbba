import { expect, test } from 'vitest';
import { order } from './orders.ts';
import { reminder } from './reminder.ts';

test.each([
  ['请每天下午 6 点半提醒我打卡。', { cron_expr: '30 18 * * *' }],
  ['每周日 08:05 提醒我备份', { cron_expr: '5 8 * * 0' }],
  ['每月 5 日 9 点提醒我报税', { cron_expr: '0 9 5 * *' }],
  ['每周一早上九点提醒我报税', { cron_expr: '0 9 * * 1' }],
  ['每个月十五号下午两点二十分提醒我发工资', { cron_expr: '20 14 15 * *' }],
  ['90 天后提醒我续约', { job_type: 'once', delay_ms: 7_776_000_000 }],
  ['半小时后提醒我回电话', { job_type: 'once', delay_ms: 1_800_000 }],
  ['十分钟后提醒我对账', { job_type: 'once', delay_ms: 600_000 }],
])('%s', (sentence, params) => {
  expect(order(sentence)?.actions?.[0]?.params).toMatchObject(params);
});

test.each(['记住我们的开户行是招商银行', '请记住：开户行是招商银行'])('%s', (sentence) => {
  expect(order(sentence)?.actions?.[0]?.params).toEqual({ key: '开户行', value: '招商银行' });
});

test.each([
  '记住：我不是小规模',
  '记住：我司是一般纳税人',
  '记住：我们公司不再是小规模，是一般纳税人',
])('%s names nothing', (sentence) => {
  expect(order(sentence)).toBeUndefined();
});

test('a day and its time are told from now; what is over is no reminder', () => {
  const noon = new Date(2026, 0, 5, 12);
  const delay = (sentence: string) => reminder(sentence, noon)?.actions?.[0]?.params?.['delay_ms'];
  expect(delay('明天下午三点提醒我开庭')).toBe(27 * 3_600_000);
  expect(delay('今天 12:30 提醒我吃饭')).toBe(1_800_000);
  expect(reminder('今天上午九点提醒我开会', noon)).toEqual({
    text: '今天 9:00 已经过了，请换一个时间。',
  });
});

test('a sentence inside of a longer text is no order', () => {
  expect(order('请审查以下合同\n\n---\n每天 9 点提醒我付款')).toBeUndefined();
});
