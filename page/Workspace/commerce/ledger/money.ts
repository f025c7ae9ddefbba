import { formatYuan, formatYuanExact, roundTo } from '#page/ui/format/index.ts';

/** Far above any real amount, and small enough for every cent and every sum to be a number. */
export const LARGEST_AMOUNT = 1e13;

/** Without binary noise: 0.1 + 0.2 is 0.3. The larger the amounts, the fewer decimals a double holds of them. */
export function add(a: number, b: number): number {
  const size = Math.max(Math.abs(a), Math.abs(b));
  const scale = size < 1e8 ? 1e6 : size < 1e10 ? 1e4 : 100;
  return Math.round((a + b) * scale) / scale || 0;
}

export const subtract = (a: number, b: number): number => add(a, -b);

export const sumOf = <Item>(items: readonly Item[], amount: (item: Item) => number): number =>
  items.reduce((sum, item) => add(sum, amount(item)), 0);

/** For what `subtract` gave. One cent is rounding, not a difference. */
export const isDifference = (difference: number): boolean => Math.abs(difference) > 0.01;

/** ¥12,346, ¥-1,235 */
export const wholeYuan = (amount: number): string => formatYuan(roundTo(amount));

/** ¥12,345.60, ¥-1,234.50; no amount is "—". */
export const exactYuan = (amount: number | undefined): string =>
  formatYuanExact(amount && roundTo(amount, 2));
