import { namesCodes } from '../shared/amounts.ts';

/** What the numbers of a column have in common. */
export interface Numbers {
  count: number;
  /** 0, 2, or 6 for more than two. */
  decimals: number;
  least: number;
  most: number;
  /** Each is one more than the one above it. */
  counting: boolean;
  last: number;
}

export const noNumbers = (): Numbers => ({
  count: 0,
  decimals: 0,
  least: Infinity,
  most: -Infinity,
  counting: true,
  last: NaN,
});

const isCents = (value: number): boolean => Math.round(value * 100) / 100 === value;

export function addNumber(numbers: Numbers, value: number): void {
  if (numbers.decimals < 6 && !Number.isInteger(value)) numbers.decimals = isCents(value) ? 2 : 6;
  if (value < numbers.least) numbers.least = value;
  if (value > numbers.most) numbers.most = value;
  if (numbers.count > 0 && value !== numbers.last + 1) numbers.counting = false;
  numbers.last = value;
  numbers.count += 1;
}

const PLAIN = '0';
export const WHOLE = '#,##0';
export const CENTS = '#,##0.00';
const EXACT = '#,##0.00####';

/** Decimals only where the column has them; no separators in years, codes and the numbers of rows. */
export function formatFor(
  column: string,
  { count, decimals, least, most, counting }: Numbers,
): string {
  if (decimals > 0) return decimals > 2 ? EXACT : CENTS;
  const isYears = least >= 1900 && most <= 2100;
  const isRowNumber = (counting && count > 2) || /^(序号|行号|#)$/.test(column.trim());
  return isYears || isRowNumber || namesCodes(column) ? PLAIN : WHOLE;
}
