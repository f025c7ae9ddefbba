/** For months, days and times of day: 03. */
export const twoDigits = (value: number): string => `${value}`.padStart(2, '0');

/** 2026-03-15, by the clock on the wall: before eight in the morning, China's day is not yet the UTC day. */
export const localDay = (date = new Date()): string =>
  `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
