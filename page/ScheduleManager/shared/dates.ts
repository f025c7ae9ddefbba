import { dateFormatter } from '#page/ui/format/index.ts';

/** 3月15日 */
export const formatMonthDay = dateFormatter({ month: 'short', day: 'numeric' });

/** 3月15日 09:05 */
export const formatRunTime = dateFormatter({
  month: 'short',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});

/** 2026/3/15 09:05:30 */
export const formatFullTime = dateFormatter({
  dateStyle: 'short',
  timeStyle: 'medium',
  hourCycle: 'h23',
});
