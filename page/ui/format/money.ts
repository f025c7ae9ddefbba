import { formatFixed, formatLocaleNumber, roundTo, toNumber } from './number.ts';

/** ¥1,284,300 */
export const formatYuan = (value: unknown, fallback = 0): string =>
  `¥${formatLocaleNumber(value, fallback)}`;

function yuanWith(digits: number) {
  const format = new Intl.NumberFormat('zh-CN', { minimumFractionDigits: digits });
  return (value: unknown): string => {
    const amount = roundTo(toNumber(value), digits);
    return `${amount < 0 ? '-' : ''}¥${format.format(Math.abs(amount))}`;
  };
}

/** ¥1,284,301 */
export const formatWholeYuan = yuanWith(0);

/** ¥1,284,300.50, -¥12.00: for columns and whatever is billed. */
export const formatYuanCents = yuanWith(2);

/** 128.4万, for tiles; below ten thousand the figure itself. */
export function formatWan(value: unknown, digits = 1): string {
  const amount = toNumber(value);
  return Math.abs(amount) < 10_000
    ? formatLocaleNumber(roundTo(amount))
    : `${formatFixed(amount / 10_000, digits)}万`;
}

/** ¥12,800.00, ¥12.346: cents always, a third decimal where there is one. No amount is "—". */
export const formatYuanExact = (amount: number | undefined): string =>
  amount === undefined ? '—' : `¥${amount.toLocaleString('zh-CN', { minimumFractionDigits: 2 })}`;

/** For the axis of a chart only, where the exact figure stands nearby: 12万, 3k. */
export function formatChartAxisAmount(amount: number): string {
  const [unit, sign] = amount >= 10_000 ? [10_000, '万'] : [1000, 'k'];
  return `${(amount / unit).toFixed(0)}${sign}`;
}
