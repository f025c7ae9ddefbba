/*
 * Names the frequencies and weekdays for both the form and the list, and puts a stored schedule
 * into one line of text. A custom cron expression is shown raw; otherwise chosen weekdays win over
 * month days, and those over the name of the frequency.
 */
import type { WorkflowSchedule } from '../client/records.ts';

export const frequencyOptions = [
  { value: 'hourly', label: '每小时' },
  { value: 'daily', label: '每天' },
  { value: 'weekdays', label: '工作日' },
  { value: 'weekly', label: '每周' },
  { value: 'biweekly', label: '每半月' },
  { value: 'monthly', label: '每月' },
  { value: 'quarterly', label: '每季度' },
  { value: 'custom', label: '自定义 Cron' },
];

export const frequencyName = (frequency: string): string =>
  frequencyOptions.find(({ value }) => value === frequency)?.label ?? frequency;

/** By the service's numbers: 0 is Monday. */
export const weekdayNames = ['一', '二', '三', '四', '五', '六', '日'];

export function describeSchedule(task: WorkflowSchedule): string {
  const { frequency, cron_expr, monthdays } = task;
  if (frequency === 'custom' && cron_expr) return `Cron: ${cron_expr}`;

  const time = [task.preferred_hour, task.preferred_minute]
    .map((part) => String(part).padStart(2, '0'))
    .join(':');
  // A number without a name adds nothing, so [0, 9] reads as 周一. If no name is left, the month
  // days or the frequency decide.
  const weekdays = task.weekdays.flatMap((day) => weekdayNames[day] ?? []);
  if (weekdays.length > 0) return `周${weekdays.join('/周')} ${time}`;
  if (monthdays.length > 0) return `每月 ${monthdays.join(', ')} 号 ${time}`;
  return `${frequencyName(frequency)} ${time}`;
}
