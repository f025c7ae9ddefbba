/** For months, days and times of day: 03. */
export const twoDigits = (value: number): string => String(value).padStart(2, '0');
