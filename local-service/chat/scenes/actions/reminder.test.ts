/*
 * Checks how Chinese sentences become reminder jobs: a repeated time gives a cron expression, a
 * delay gives milliseconds, and a single day gives `run_at`. Calls through `order` also cover
 * remembered facts, a template, and sentences that must yield nothing or a question back. Calls to
 * `reminder` pass a fixed `now`, so weekdays and dates that depend on the current moment come out
 * the same on each run.
 */
import { expect, test } from 'vitest';
import { order } from './orders.ts';
import { reminder } from './reminder.ts';

// Where no hour is named the reminder falls to 9:00. 晚上 12 点 becomes 23:59, so that it still
// belongs to the day that was named. Traditional and Cantonese wording is normalised for matching,
// yet the body keeps the typed characters, as 對帳 shows.
test.each([
  ['请每天下午 6 点半提醒我打卡。', { cron_expr: '30 18 * * *' }],
  ['每周日 08:05 提醒我备份', { cron_expr: '5 8 * * 0' }],
  ['每天晚上 12 点提醒我备份', { cron_expr: '59 23 * * *' }],
  ['每月 5 日 9 点提醒我报税', { cron_expr: '0 9 5 * *' }],
  ['每月5号提醒我对账', { cron_expr: '0 9 5 * *' }],
  ['每周一早上九点提醒我报税', { cron_expr: '0 9 * * 1' }],
  ['每个月十五号下午两点二十分提醒我发工资', { cron_expr: '20 14 15 * *' }],
  ['90 天后提醒我续约', { job_type: 'once', delay_ms: 7_776_000_000 }],
  ['半小时后提醒我回电话', { job_type: 'once', delay_ms: 1_800_000 }],
  [
    '每月 5 日 9 點提醒我對帳',
    {
      cron_expr: '0 9 5 * *',
      action: { type: 'notify', params: { title: 'Kiv 提醒', body: '對帳' } },
    },
  ],
  ['每個禮拜一朝早九點鐘提醒我對帳', { cron_expr: '0 9 * * 1' }],
  ['合併表格', { template_id: 'multi-file-merge' }],
  ['提醒我每月5号对账', { cron_expr: '0 9 5 * *' }],
  ['提醒我十分钟后对账', { job_type: 'once', delay_ms: 600_000 }],
  ['十分钟后提醒我对账', { job_type: 'once', delay_ms: 600_000 }],
])('%s', (sentence, params) => {
  // `toMatchObject` compares just the fields a row names, so a row with only `cron_expr` passes
  // although the params carry an action too.
  expect(order(sentence)?.actions?.[0]?.params).toMatchObject(params);
});

test.each(['记住我们的开户行是招商银行', '请记住：开户行是招商银行'])('%s', (sentence) => {
  // `toEqual` is strict about extra fields: the polite opening, 我们的 and the colon must not end up
  // in key or value.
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
  const due = (sentence: string) => reminder(sentence, noon)?.actions?.[0]?.params?.['run_at'];
  expect(due('明天下午三点提醒我开庭')).toBe(new Date(2026, 0, 6, 15).toISOString());
  expect(due('今天 12:30 提醒我吃饭')).toBe(new Date(2026, 0, 5, 12, 30).toISOString());
  // The whole scene is compared, so a time that has passed must come back as text without any
  // button to press.
  expect(reminder('今天上午九点提醒我开会', noon)).toEqual({
    text: '今天 9:00 已经过了，请换一个时间。',
  });
});

// Monday 9:00 is over at noon and moves to 12 January, while Monday 13:00 is still today. 下周日 is
// six days ahead plus seven, the 18th. In 下午 3 点前 the hour is a deadline that stays in the text,
// so the reminder itself falls to 9:00.
test.each([
  ['周五下午3点提醒我寄律师函', '2026年1月9日 15:00'],
  ['周一上午九点提醒我开会', '2026年1月12日 9:00'],
  ['提醒我周五下午3点寄律师函', '2026年1月9日 15:00'],
  ['提醒我明早八点交材料', '2026年1月6日 8:00'],
  ['周一 13:00 提醒我开会', '2026年1月5日 13:00'],
  ['下周日晚上 8 点提醒我备份', '2026年1月18日 20:00'],
  ['本周日提醒我备份', '2026年1月11日 9:00'],
  ['1月8日上午9点半提醒我去法院开庭', '2026年1月8日 9:30'],
  ['十二月三十一号提醒我结账', '2026年12月31日 9:00'],
  ['1月4日提醒我续费', '2027年1月4日 9:00'],
  ['2028年2月29日提醒我续约', '2028年2月29日 9:00'],
  ['明早八点提醒我交材料', '2026年1月6日 8:00'],
  ['今天中午一点提醒我吃饭', '2026年1月5日 13:00'],
  ['明天提醒我下午 3 点开会', '2026年1月6日 15:00'],
  ['明天提醒我下午 3 点前交材料', '2026年1月6日 9:00'],
  ['提醒我明天三点一起开会', '2026年1月6日 15:00'],
  ['明天 03:00 提醒我重启', '2026年1月6日 3:00'],
])('on Monday, 5 January at noon: %s', (sentence, when) => {
  const noon = new Date(2026, 0, 5, 12);
  // Without an action this parses "undefined" into an invalid date, and the comparison below fails
  // on NaN parts instead of throwing here.
  const due = new Date(String(reminder(sentence, noon)?.actions?.[0]?.params?.['run_at']));
  // `run_at` is UTC text, whereas `reminder` builds its dates in local time, so they are read back
  // with the local getters.
  const time = `${due.getHours()}:${String(due.getMinutes()).padStart(2, '0')}`;
  expect(`${due.getFullYear()}年${due.getMonth() + 1}月${due.getDate()}日 ${time}`).toBe(when);
});

test('a day that is over or never comes is no reminder; another than tomorrow is named by its date', () => {
  const noon = new Date(2026, 0, 7, 12);
  // 7 January is a Wednesday. A weekday said with 本 is not moved on to the next week, so it lands
  // two days back and is refused.
  expect(reminder('本周一提醒我开会', noon)?.text).toContain('1月5日（周一） 9:00 已经过了');
  // `Date` would roll 30 February over to 2 March; `dueOn` notices that the day of the month has
  // changed.
  expect(reminder('2月30日提醒我开会', noon)?.text).toBe('没有「2月30日」这一天，请换一个日期。');
  expect(reminder('周五提醒我开会', noon)?.actions?.[0]?.label).toBe(
    '1月9日（周五） 9:00 提醒开会',
  );
});

test('a time that is not understood is asked for; a question about reminders is none', () => {
  expect(order('月底提醒我结算')?.text).toContain('- 每月 5 日 9 点提醒我结算');
  expect(order('每天 9 点 70 分提醒我喝水')?.text).toContain('请写明哪天、几点');
  expect(order('提醒我周五前交年报')?.text).toContain('- 明天下午 3 点提醒我周五前交年报');
  // Several weekdays in a row are not cut down to the first one; the user is asked for a time
  // instead.
  expect(order('提醒我每周一三五健身')?.text).toContain('请写明哪天、几点');
  expect(order('怎么让它提醒我对账')).toBeUndefined();
  expect(order('会提醒我报税吗')).toBeUndefined();
});

test('a sentence inside of a longer text is no order', () => {
  // The patterns in `reminder` are anchored to the start of the text, and the fallback that asks
  // for a time does not reach across a line break.
  expect(order('请审查以下合同\n\n---\n每天 9 点提醒我付款')).toBeUndefined();
});
