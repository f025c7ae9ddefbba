const DAYS = ['日', '一', '二', '三', '四', '五', '六', '日'];
const isNumber = (part: string): boolean => /^\d+$/.test(part);

/** A cron expression in words; the less usual ones as they are written. */
export function cronText(expression: string): string {
  const parts = expression.trim().split(/\s+/);
  // A word of its own, such as @daily.
  if (parts.length < 5) return `定时表达式 ${expression}`;
  // The seconds may come first, and a year last.
  const [minute = '', hour = '', day = '', month = '', weekday = ''] =
    parts.length > 5 ? parts.slice(1) : parts;
  const every = /^\*\/(\d+)$/.exec(minute)?.[1];
  const daily = day === '*' && month === '*';
  if (parts.length === 5 && isNumber(minute) && isNumber(hour)) {
    const time = `${hour.padStart(2, '0')}:${minute.padStart(2, '0')}`;
    if (daily && weekday === '*') return `每天 ${time}`;
    if (daily && weekday === '1-5') return `工作日 ${time}`;
    if (daily && /^[0-7]$/.test(weekday)) return `每周${DAYS[Number(weekday)]} ${time}`;
    if (isNumber(day) && month === '*' && weekday === '*') return `每月 ${day} 日 ${time}`;
  }
  if (parts.length === 5 && hour === '*' && daily && weekday === '*') {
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
