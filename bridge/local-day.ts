const two = (number: number): string => `${number}`.padStart(2, '0');

/** 2026-03-15, by the clock on the wall: before eight in the morning, China's day is not yet the UTC day. */
export const localDay = (date = new Date()): string =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
