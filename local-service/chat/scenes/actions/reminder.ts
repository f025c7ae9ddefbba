import type { Scene } from '../scene.ts';

const DAYS = '日一二三四五六';
const UNITS: Record<string, number> = { 秒: 1000, 分钟: 60_000, 小时: 3_600_000, 天: 86_400_000 };
const REPEATED =
  /^(每天|每(?:周|星期)([一二三四五六日天])|每月 ?(\d+) ?[日号]) ?(早上|上午|下午|晚上)? ?(\d+) ?[点:：] ?(半|\d+)? ?分? ?提醒我(.+)/;
const ONCE = /^(\d+) ?(秒|分钟|小时|天)后提醒我(.+)/;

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

/** "每周一 9 点提醒我对账", "10 分钟后提醒我回电话". */
export function reminder(sentence: string): Scene | undefined {
  const [, count, unit = '', task] = ONCE.exec(sentence) ?? [];
  if (task) {
    return reminderOf(`${count} ${unit}后`, task, {
      job_type: 'once',
      delay_ms: Number(count) * UNITS[unit]!,
    });
  }
  const [, days, weekday, date = '*', half, given, minutes = '0', what] =
    REPEATED.exec(sentence) ?? [];
  if (!what) return undefined;
  const hour =
    Number(given) + ((half === '下午' || half === '晚上') && Number(given) < 12 ? 12 : 0);
  const minute = minutes === '半' ? 30 : Number(minutes);
  const day = weekday ? Math.max(DAYS.indexOf(weekday), 0) : '*';
  const time = `${hour}:${String(minute).padStart(2, '0')}`;
  return reminderOf(`${days} ${time} `, what, { cron_expr: `${minute} ${hour} ${date} * ${day}` });
}
