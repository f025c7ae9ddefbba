const two = (number: number): string => `${number}`.padStart(2, '0');

/** 2026-03-15, by the clock on the wall: before eight in the morning, China's day is not yet the UTC day. */
const localDay = (date: Date): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;

export const today = (): string => localDay(new Date());

/** Calendar days from today: 0 all through the day itself, negative once it has passed; undefined for no date. */
export function daysUntil(time: string): number | undefined {
  // A bare day would be read as UTC midnight.
  const day = /^\d{4}-\d\d-\d\d$/.test(time) ? time : localDay(new Date(time));
  const days = (Date.parse(day) - Date.parse(today())) / 86_400_000;
  return Number.isNaN(days) ? undefined : days;
}
