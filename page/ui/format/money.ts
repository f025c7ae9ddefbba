import { formatFixed, formatLocaleNumber, roundTo, toNumber } from './number.ts';

/** ¥1,284,300 */
export const formatYuan = (value: unknown, fallback = 0): string =>
  `¥${formatLocaleNumber(value, fallback)}`;

/** Made with its first amount: no screen waits for the language's rules before. */
let withCents: Intl.NumberFormat | undefined;

/** ¥1,284,300.50, -¥12.00: for columns and whatever is billed. */
export function formatYuanCents(value: unknown): string {
  withCents ??= new Intl.NumberFormat('zh-CN', { minimumFractionDigits: 2 });
  const amount = roundTo(toNumber(value), 2);
  return `${amount < 0 ? '-' : ''}¥${withCents.format(Math.abs(amount))}`;
}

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
