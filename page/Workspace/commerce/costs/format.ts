import { formatFixed } from '#page/ui/format/index.ts';

/** ¥99.50, ¥150, ¥2.50万 */
export const formatCostYuan = (yuan: number): string =>
  yuan >= 10_000
    ? `¥${formatFixed(yuan / 10_000, 2)}万`
    : `¥${formatFixed(yuan, yuan >= 100 ? 0 : 2)}`;

/** 9999, 1.5万 */
export const formatTokenCount = (count: number): string =>
  count >= 10_000 ? `${formatFixed(count / 10_000, 1)}万` : `${count}`;
