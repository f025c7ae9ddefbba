/*
 * Picks the unit from the raw figure before rounding, so 10_000 yuan read ¥1.00万 and 1500 tokens
 * read 1.5K.
 */
import { formatFixed } from '#page/ui/format/index.ts';

/** ¥99.50, ¥150, ¥2.50万 */
export const formatCostYuan = (yuan: number): string =>
  yuan >= 10_000
    ? `¥${formatFixed(yuan / 10_000, 2)}万`
    : `¥${formatFixed(yuan, yuan >= 100 ? 0 : 2)}`;

/** 999, 1.5K, 2.5M */
export function formatTokenCount(count: number): string {
  if (count >= 1_000_000) return `${formatFixed(count / 1_000_000, 1)}M`;
  return count >= 1000 ? `${formatFixed(count / 1000, 1)}K` : `${count}`;
}
