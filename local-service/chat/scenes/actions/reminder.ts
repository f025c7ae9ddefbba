import { valueOf } from '#bridge/rules/numerals.ts';
import { simplified } from '#main/support/values/simplified.ts';
import type { Scene } from '../scene.ts';

const DAYS = '日一二三四五六';
const LATER = ['今天', '明天', '后天'];
const UNITS: Record<string, number> = { 秒: 1000, 分钟: 60_000, 小时: 3_600_000, 天: 86_400_000 };

const COUNT = String.raw`(\d+|[一二两三四五六七八九十]+)`;
const CLOCK = `(早上|上午|中午|下午|晚上)? ?${COUNT} ?(?:点钟?|[:：]) ?(半|\\d+|[一二三四五六七八九十]+)? ?分?`;
const EVERY = `每天|每个?(?:周|星期)([一二三四五六日天])|每个?月 ?${COUNT} ?[日号]`;
const REPEATED = new RegExp(`^(${EVERY}) ?(?:${CLOCK})? ?提醒我(.+)`);
const WEEKDAY = /^(这|本|下)?个?(?:周|星期)([一二三四五六日天])$/;
const DATE = new RegExp(`^(?:(\\d{4}) ?年 ?)?${COUNT} ?月 ?${COUNT} ?[日号]$`);
const DAY = `${LATER.join('|')}|[这本下]?个?(?:周|星期)[一二三四五六日天]|(?:\\d{4} ?年 ?)?[\\d一二三四五六七八九十]{1,3} ?月 ?[\\d一二三四五六七八九十]{1,3} ?[日号]`;
const ON_DAY = new RegExp(`^(${DAY}) ?(?:${CLOCK})? ?提醒我(.+)`);
const REST = `(半|${COUNT}) ?个?(秒|分钟|小时|天)[后後]`;
const AFTER = new RegExp(`^${REST}提醒我(.+)`);
/** A time with what is to be done right behind it: in 三点一起吃饭 一 is no minute. */
const CLOCK_THEN = `(?:早上|上午|中午|下午|晚上)? ?[\\d一二两三四五六七八九十]{1,3} ?(?:点钟?(?: ?半| ?\\d{1,2} ?分| ?\\d\\d| ?[一二三四五六七八九十]{1,3}分)?|[:：] ?\\d\\d)`;
/** 提醒我周五下午 3 点开庭, 周五提醒我下午 3 点开庭; but 周五前 and 周五的 belong to what is to be done. */
const ITS_OWN = '[前之以内的到]';
const WHEN_BEHIND = new RegExp(
  `^提醒我 ?(?=(?<when>(?:${EVERY}|${DAY}) ?(?:${CLOCK_THEN})?|${REST}))\\k<when> ?(?!${ITS_OWN})(?!(?<=每个?(?:周|星期)[一二三四五六])[、和]?[二三四五六日天])(?=.)`,
);
const CLOCK_BEHIND = new RegExp(
  `^(?<day>${EVERY}|${DAY}) ?提醒我 ?(?=(?<clock>${CLOCK_THEN}))\\k<clock> ?(?!${ITS_OWN})(?=.)`,
);

/** Other words for a time, each as long as the one that is read. */
const SAYS: Readonly<Record<string, string>> = {
  听日: '明天',
  听晚: '明晚',
  今日: '今天',
  后日: '后天',
  礼拜: '星期',
  朝早: '早上',
  上昼: '上午',
  下昼: '下午',
  夜晚: '晚上',
};
const OTHER_WORDS = new RegExp(Object.keys(SAYS).join('|'), 'g');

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

/** Undefined for what no clock shows. */
function timeOf(half = '', hours = '', minutes = '0') {
  const given = numberOf(hours);
  // 三点 alone is in the afternoon: nobody wants to be woken for a meeting. 03:00 is what it says.
  const isAfternoon = half === '中午' || (half === '' && !hours.startsWith('0') && given < 6);
  const isLater = /[下晚]/.test(half) ? given < 12 : isAfternoon && given > 0 && given < 10;
  const hour = given + (isLater ? 12 : 0);
  const minute = minutes === '半' ? 30 : numberOf(minutes);
  const isMidnight = half === '晚上' && given === 12;
  // The last minute still belongs to the day that was named.
  if (isMidnight && minute === 0) return { hour: 23, minute: 59, text: '23:59' };
  if (isMidnight || hour > 23 || minute > 59) return undefined;
  return { hour, minute, text: `${hour}:${String(minute).padStart(2, '0')}` };
}

/** The day that is meant, at that time; a weekday or date that is over means the next one, unless it was said which. */
function dueOn(day: string, hour: number, minute: number, now: Date): Date | undefined {
  const at = (year: number, month: number, date: number) =>
    new Date(year, month, date, hour, minute);
  const [year, month, today] = [now.getFullYear(), now.getMonth(), now.getDate()];
  const [, week, weekday] = WEEKDAY.exec(day) ?? [];
  if (weekday) {
    // The week begins on Monday.
    const ahead = ((Math.max(DAYS.indexOf(weekday), 0) + 6) % 7) - ((now.getDay() + 6) % 7);
    const due = at(year, month, today + ahead + (week === '下' ? 7 : 0));
    return week || due > now ? due : at(year, month, today + ahead + 7);
  }
  const [, givenYear, givenMonth, date] = DATE.exec(day) ?? [];
  if (!givenMonth || !date) return at(year, month, today + LATER.indexOf(day));
  const inYear = (one: number) => at(one, numberOf(givenMonth) - 1, numberOf(date));
  const first = inYear(Number(givenYear ?? year));
  const due = givenYear || first > now ? first : inYear(year + 1);
  return due.getDate() === numberOf(date) ? due : undefined;
}

/** 明天 stays as it is; of any other day the date is told, so that a wrong one is seen. */
function nameOf(day: string, due: Date, now: Date): string {
  if (LATER.includes(day)) return day;
  const year = due.getFullYear() === now.getFullYear() ? '' : `${due.getFullYear()}年`;
  return `${year}${due.getMonth() + 1}月${due.getDate()}日（周${DAYS[due.getDay()]}）`;
}

/** Whoever wants a reminder for a time that isn't understood: 月底提醒我结算. */
function askedForTime(sentence: string): Scene | undefined {
  const what = /^[^,，。？?\n]{0,15}提醒我([^？?\n]{1,40})$/.exec(sentence)?.[1];
  if (!what || /怎么|如何|[吗么]$/.test(sentence)) return undefined;
  const times = ['明天下午 3 点', '每月 5 日 9 点', '10 分钟后'];
  return {
    text: `请写明哪天、几点，例如：\n\n${times.map((time) => `- ${time}提醒我${what}`).join('\n')}`,
  };
}

/** "每周一早上九点提醒我对账", "周五下午 3 点提醒我开庭", "10 分钟后提醒我回电话". */
export function reminder(typed: string, now = new Date()): Scene | undefined {
  const sentence = simplified(typed)
    .replace(OTHER_WORDS, (word) => SAYS[word]!)
    .replace(/^(提醒我)?([今明后])([早晚])上?/, '$1$2天$3上')
    .replace(WHEN_BEHIND, '$<when>提醒我')
    .replace(CLOCK_BEHIND, '$<day>$<clock>提醒我');
  /** The user's own words, which stand at the end, as they were written. */
  const own = (what: string) => typed.slice(-what.length);
  const after = AFTER.exec(sentence);
  if (after) {
    const [, count = '', , unit = '', what = ''] = after;
    const params = { job_type: 'once', delay_ms: numberOf(count) * UNITS[unit]! };
    return reminderOf(`${count}${count === '半' ? '' : ' '}${unit}后`, own(what), params);
  }
  const onDay = ON_DAY.exec(sentence);
  if (onDay) {
    const [, day = '', half, hours = '9', minutes, what = ''] = onDay;
    const time = timeOf(half, hours, minutes);
    if (!time) return askedForTime(typed);
    const { hour, minute, text } = time;
    const due = dueOn(day, hour, minute, now);
    if (!due) return { text: `没有「${day}」这一天，请换一个日期。` };
    const when = `${nameOf(day, due, now)} ${text}`;
    if (due <= now) return { text: `${when} 已经过了，请换一个时间。` };
    return reminderOf(`${when} `, own(what), { job_type: 'once', run_at: due.toISOString() });
  }
  const [, days, weekday, date, half, hours = '9', minutes, what] = REPEATED.exec(sentence) ?? [];
  const time = timeOf(half, hours, minutes);
  if (!what || !time) return askedForTime(typed);
  const { hour, minute, text } = time;
  const day = weekday ? Math.max(DAYS.indexOf(weekday), 0) : '*';
  const cron = `${minute} ${hour} ${date ? numberOf(date) : '*'} * ${day}`;
  return reminderOf(`${days} ${text} `, own(what), { cron_expr: cron });
}
