import { dateFormatter } from '#page/ui/format/index.ts';

/** 2026/3/15 09:05:30 */
export const formatFullTime = dateFormatter({
  dateStyle: 'short',
  timeStyle: 'medium',
  hourCycle: 'h23',
});
