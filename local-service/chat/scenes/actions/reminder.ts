import { valueOf } from '#bridge/numerals.ts';
import type { Scene } from '../scene.ts';

const DAYS = '日一二三四五六';
const LATER = ['今天', '明天', '后天'];
const UNITS: Record<string, number> = { 秒: 1000, 分钟: 60_000, 小时: 3_600_000, 天: 86_400_000 };

const COUNT = String.raw`(\d+|[一二两三四五六七八九十]+)`;
const TIME = `(早上|上午|中午|下午|晚上)? ?${COUNT} ?[点:：] ?(半|\\d+|[一二三四五六七八九十]+)? ?分? ?提醒我(.+)`;
const REPEATED = new RegExp(
  `^(每天|每个?(?:周|星期)([一二三四五六日天])|每个?月 ?${COUNT} ?[日号]) ?${TIME}`,
);
const ON_DAY = new RegExp(`^(${LATER.join('|')}) ?${TIME}`);
const AFTER = new RegExp(`^(半|${COUNT}) ?个?(秒|分钟|小时|天)[后後]提醒我(.+)`);

const reminderOf = (when: string, what: string, params: object): Scene => ({
  text: `按下面的按钮，这台电脑就会在${when}提醒你${what}。程序需要保持运行。`,
  actions: [
    {
      type: 'schedule',
      label: `${when}提醒${what}`,
      params: { ...params, action: { type: 'notify', params: { title: 'Kiv 提醒', body: what } } },
    },
  ],
});

const numberOf = (text: string): number => (text === '半' ? 0.5 : (valueOf(text) ?? 0));

function timeOf(half = '', hours = '', minutes = '0') {
  const given = numberOf(hours);
  const hour = given + (/[下晚]/.test(half) && given < 12 ? 12 : 0);
  const minute = minutes === '半' ? 30 : numberOf(minutes);
  return { hour, minute, text: `${hour}:${String(minute).padStart(2, '0')}` };
}

/** "每周一早上九点提醒我对账", "明天下午 3 点提醒我开庭", "10 分钟后提醒我回电话". */
export function reminder(sentence: string, now = new Date()): Scene | undefined {
  const after = AFTER.exec(sentence);
  if (after) {
    const [, count = '', , unit = '', what = ''] = after;
    const params = { job_type: 'once', delay_ms: numberOf(count) * UNITS[unit]! };
    return reminderOf(`${count} ${unit}后`, what, params);
  }
  const onDay = ON_DAY.exec(sentence);
  if (onDay) {
    const [, day = '', half, hours, minutes, what = ''] = onDay;
    const { hour, minute, text } = timeOf(half, hours, minutes);
    const due = new Date(now);
    due.setDate(due.getDate() + LATER.indexOf(day));
    const delay = due.setHours(hour, minute, 0, 0) - now.getTime();
    if (delay <= 0) return { text: `${day} ${text} 已经过了，请换一个时间。` };
    return reminderOf(`${day} ${text} `, what, { job_type: 'once', delay_ms: delay });
  }
  const [, days, weekday, date, half, hours, minutes, what] = REPEATED.exec(sentence) ?? [];
  if (!what) return undefined;
  const { hour, minute, text } = timeOf(half, hours, minutes);
  const day = weekday ? Math.max(DAYS.indexOf(weekday), 0) : '*';
  const cron = `${minute} ${hour} ${date ? numberOf(date) : '*'} * ${day}`;
  return reminderOf(`${days} ${text} `, what, { cron_expr: cron });
}
