import { localDay } from '#bridge/rules/local-day.ts';

export const today = (): string => localDay();

/** Calendar days from today: 0 all through the day itself, negative once it has passed; undefined for no date. */
export function daysUntil(time: string): number | undefined {
  // A bare day would be read as UTC midnight.
  const day = /^\d{4}-\d\d-\d\d$/.test(time) ? time : localDay(new Date(time));
  const days = (Date.parse(day) - Date.parse(today())) / 86_400_000;
  return Number.isNaN(days) ? undefined : days;
}
