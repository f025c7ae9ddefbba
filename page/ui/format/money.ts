import { formatLocaleNumber } from './number.ts';

/** ¥1,284,300 */
export const formatYuan = (value: unknown, fallback = 0): string =>
  `¥${formatLocaleNumber(value, fallback)}`;

/** For the axis of a chart only, where the exact figure stands nearby: 12万, 3k. */
export function formatChartAxisAmount(amount: number): string {
  const [unit, sign] = amount >= 10_000 ? [10_000, '万'] : [1000, 'k'];
  return `${(amount / unit).toFixed(0)}${sign}`;
}
