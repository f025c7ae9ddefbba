import { dateFormatter, formatClockTime } from '#page/ui/format/index.ts';

/** The service's times are UTC, with or without saying so. Undefined for what is no time. */
export function readPortalTime(time: string): Date | undefined {
  const date = new Date(/(Z|:\d\d(\.\d+)?[+-]\d\d:?\d\d)$/.test(time) ? time : `${time}Z`);
  return Number.isNaN(date.getTime()) ? undefined : date;
}

/** 09:05 */
export function formatPortalTime(time: string): string {
  const date = readPortalTime(time);
  return date ? formatClockTime(date) : '';
}

const longDate = dateFormatter({ dateStyle: 'long' });

/** 2026年3月15日 */
export function formatPortalDay(time: string): string {
  const date = readPortalTime(time);
  return date ? longDate(date) : '';
}
