import { formatYuan, roundTo } from '#page/ui/format/index.ts';

/** Far above any real amount, and small enough for every cent and every sum to be a number. */
export const LARGEST_AMOUNT = 1e13;

/** To a millionth of a yuan, which takes the binary noise off: 0.1 + 0.2 is 0.3. */
export const exact = (amount: number): number => Math.round(amount * 1e6) / 1e6 || 0;

export const sumOf = <Item>(items: readonly Item[], amount: (item: Item) => number): number =>
  items.reduce((sum, item) => exact(sum + amount(item)), 0);

/** One cent is rounding, not a difference. */
export const isDifference = (difference: number): boolean => Math.abs(exact(difference)) > 0.01;

/** ¥12,346, ¥-1,235 */
export const wholeYuan = (amount: number): string => formatYuan(roundTo(amount));
