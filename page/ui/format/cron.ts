const DAYS = ['日', '一', '二', '三', '四', '五', '六', '日'];
const isNumber = (part: string): boolean => /^\d+$/.test(part);
const isList = (part: string): boolean => /^\d+(,\d+)*$/.test(part);
const listOf = (part: string): string => part.split(',').map(Number).join('、');

/** On which days a job of whole numbers runs; nothing for the less usual ones. With a date and a weekday, it runs on both. */
function daysText(day: string, month: string, weekday: string): string | undefined {
  if (day === '*' && month === '*') {
    if (weekday === '*') return '每天';
    if (weekday === '1-5') return '工作日';
    if (!/^[0-7](,[0-7])*$/.test(weekday)) return undefined;
    return `每周${weekday.replaceAll(/\d/g, (at) => DAYS[Number(at)]!).replaceAll(',', '、')}`;
  }
  if (weekday !== '*' || !isList(day)) return undefined;
  if (month === '*') return `每月 ${listOf(day)} 日`;
  return isList(month) ? `每年 ${listOf(month)} 月 ${listOf(day)} 日` : undefined;
}

/** A cron expression in words; the less usual ones as they are written. */
export function cronText(expression: string): string {
  const parts = expression.trim().split(/\s+/);
  // A word of its own, such as @daily.
  if (parts.length < 5) return `定时表达式 ${expression}`;
  // The seconds may come first, and a year last.
  const [minute = '', hour = '', day = '', month = '', weekday = ''] =
    parts.length > 5 ? parts.slice(1) : parts;
  const days = parts.length === 5 && daysText(day, month, weekday);
  if (days && isNumber(minute) && isList(hour)) {
    const times = hour
      .split(',')
      .map((one) => `${one.padStart(2, '0')}:${minute.padStart(2, '0')}`);
    return `${days} ${times.join('、')}`;
  }
  if (days === '每天' && hour === '*') {
    const every = /^\*\/(\d+)$/.exec(minute)?.[1];
    if (minute === '*') return '每分钟';
    if (every) return `每 ${every} 分钟`;
    if (isNumber(minute)) return minute === '0' ? '每小时整点' : `每小时第 ${minute} 分`;
  }
  const often = [
    [minute, '一小时多次'],
    [hour, '一天多次'],
  ].find(([part = '']) => !isNumber(part))?.[1];
  return often ? `${often}（定时表达式 ${expression}）` : `定时表达式 ${expression}`;
}
