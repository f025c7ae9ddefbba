import {
  anything,
  isRecord,
  list,
  member,
  unwrapped,
  type Schema,
} from '#page/service/requests/schema.ts';
import { clamp, roundTo } from '#page/ui/format/index.ts';

export const asRecord = (value: unknown) => (isRecord(value) ? value : null);

export const unwrapInvestData = unwrapped(anything);

/** The first of these fields that is present, as it was sent; "quote.price" goes down a level. */
export const pick = (value: unknown, ...keys: string[]): unknown =>
  member(anything, ...keys)(value);

const LIST_KEYS = [
  'items',
  'results',
  'loops',
  'opportunities',
  'portfolios',
  'predictions',
  'funds',
  'signals',
  'short_candidates',
  'long_opportunities',
  'watchlist',
  'trackers',
  'candidates',
  'topics',
  'quadrants',
  'layers',
  'allocations',
  'consensus',
];

/** The records of a list, bare or under the first known key that holds one, even an empty one. */
export const extractList = <Item>(item: Schema<Item>): Schema<Item[]> =>
  unwrapped(list(item, ...LIST_KEYS));

/** Null and the empty text count as 0; what is missing is no number. */
export function toNumberOrNull(value: unknown): number | null {
  const number = typeof value === 'object' && value !== null ? NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

/** A number as this family sends it: null is 0, what is missing or no number is undefined. */
export const figure: Schema<number | undefined> = (value) => toNumberOrNull(value) ?? undefined;

export const firstPositiveNumber = (...values: unknown[]): number | null =>
  values.map(toNumberOrNull).find((number) => number !== null && number > 0) ?? null;

/** Scores come out of 1, out of 10 and out of 100. */
export function normalizeScore100(value: unknown, fallback = 50): number {
  const score = toNumberOrNull(value);
  if (score === null) return fallback;
  const scale = score <= 1 ? 100 : score <= 10 ? 10 : 1;
  return roundTo(clamp(score * scale, 0, 100));
}
