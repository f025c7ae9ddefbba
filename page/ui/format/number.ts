/** A finite number from whatever the service sent: "12.5 元" counts as 12.5, what is no number as the fallback. */
export function toNumber(value: unknown, fallback = 0): number {
  const number = typeof value === 'string' ? Number.parseFloat(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : fallback;
}

/** Halves go away from zero as they do on paper: 1.005 is 1.01, though as a double it lies just below. */
export function roundTo(value: number, digits = 0): number {
  const scale = 10 ** digits;
  const whole = Math.round(Number((Math.abs(value) * scale).toPrecision(15)));
  return whole === 0 ? 0 : (Math.sign(value) * whole) / scale;
}

export const clamp = (value: number, low: number, high: number): number =>
  Math.min(high, Math.max(low, value));

/** 75 from 3 of 4; of nothing it is 0. */
export const wholePercent = (count: number, total: number): number =>
  total > 0 ? roundTo((100 * count) / total) : 0;

export const formatFixed = (value: unknown, digits = 0, fallback = 0): string =>
  roundTo(toNumber(value, fallback), digits).toFixed(digits);

/** 1,284,300.5: grouped, with at most three decimals. */
export const formatLocaleNumber = (value: unknown, fallback = 0): string =>
  toNumber(value, fallback).toLocaleString('zh-CN');

export const formatFixedOrDash = (value: unknown, digits = 0): string =>
  isFigure(value) ? formatFixed(Number(value), digits) : '—';

/** 12.5% from the share 0.125. */
export const formatPercent = (share: unknown, digits = 0): string =>
  isFigure(share) ? `${formatFixed(Number(share) * 100, digits)}%` : '—';

/** +3.2%, -1.0%: a change, already in percent. */
export function formatSignedPercent(value: unknown): string {
  if (!isFigure(value)) return '—';
  const number = Number(value);
  return `${number > 0 ? '+' : ''}${number.toFixed(1)}%`;
}

/** Number(null) and Number('') are 0, but say nothing. */
const isFigure = (value: unknown) =>
  (typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')) &&
  Number.isFinite(Number(value));
