/*
 * Formats times for the portal and gives an empty text for one that cannot be read, so that
 * callers can simply leave it out.
 */
import { dateFormatter, formatClockTime, parseTime } from '#page/ui/format/index.ts';

const isTime = (time: string): boolean => !Number.isNaN(parseTime(time));

/** 09:05 */
export const formatPortalTime = (time: string): string =>
  isTime(time) ? formatClockTime(time) : '';

const longDate = dateFormatter({ dateStyle: 'long' });

/** 2026年3月15日 */
export const formatPortalDay = (time: string): string => (isTime(time) ? longDate(time) : '');
