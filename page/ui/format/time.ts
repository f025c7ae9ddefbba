import { formatFixed, toNumber } from './number.ts';

type Time = string | number | Date | null | undefined;

/** In milliseconds; NaN for what is no time. The service's times are UTC, with or without saying so. */
export function parseTime(time: Time): number {
  if (time === null || time === undefined || time === '') return NaN;
  const isBare = typeof time === 'string' && /\d[T ]\d\d?:\d\d(:\d\d([.,]\d+)?)?$/.test(time);
  return new Date(isBare ? `${time}Z` : time).getTime();
}

/**
 * Writes a time with these fields; what is no time is "—". The language's rules are read when they are first needed, and
 * again when the machine has come into another time zone.
 */
export const dateFormatter = (options: Intl.DateTimeFormatOptions) => {
  let format: Intl.DateTimeFormat | undefined;
  let madeFor: number | undefined;
  return (time: Time): string => {
    const zone = new Date().getTimezoneOffset();
    if (!format || zone !== madeFor) format = new Intl.DateTimeFormat('zh-CN', options);
    madeFor = zone;
    const date = parseTime(time);
    return Number.isNaN(date) ? '—' : format.format(date);
  };
};

/** 2026/3/15 */
export const formatDate = dateFormatter({ dateStyle: 'short' });

/** 3月15日 */
export const formatMonthDay = dateFormatter({ month: 'short', day: 'numeric' });

/** 2026/3/15 09:05 */
export const formatDateTime = dateFormatter({
  dateStyle: 'short',
  timeStyle: 'short',
  hourCycle: 'h23',
});

/** 09:05 */
export const formatClockTime = dateFormatter({ timeStyle: 'short', hourCycle: 'h23' });

/** 03/15 09:05, for columns and lines with several times. */
export const formatShortDateTime = dateFormatter({
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});

/** 3月15日 09:05 */
export const formatRunTime = dateFormatter({
  month: 'short',
  day: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});

/** 刚刚, 5分钟前, 3小时前; older than a day: the date. */
export function formatRelativeTime(time: Time): string {
  const age = Date.now() - parseTime(time);
  if (age < 60_000) return '刚刚';
  if (age < 3_600_000) return `${Math.round(age / 60_000)}分钟前`;
  if (age < 86_400_000) return `${Math.round(age / 3_600_000)}小时前`;
  return formatDate(time);
}

/** 2.5s */
export const formatSeconds = (ms: number): string => `${formatFixed(ms / 1000, 1)}s`;

/** 45 秒, 12 分钟, 1.5 小时 */
export function formatDurationSeconds(value: unknown): string {
  const seconds = toNumber(value);
  if (seconds >= 3600) return `${(seconds / 3600).toFixed(1)} 小时`;
  if (seconds >= 60) return `${Math.round(seconds / 60)} 分钟`;
  return `${Math.round(seconds)} 秒`;
}
