import { anything, isRecord, unwrapped } from '#page/service/requests/schema.ts';
import { clamp, roundTo } from '#page/ui/format/index.ts';

/** A record of the research loop. Its fields have several possible names, so none is typed. */
export type InvestRecord = Record<string, unknown>;

export const asRecord = (value: unknown): InvestRecord | null => (isRecord(value) ? value : null);

export const unwrapInvestData = unwrapped(anything);

/** The first of these fields that is present; "quote.price" goes down a level. */
export const pick = (value: unknown, ...keys: string[]): unknown =>
  keys
    .map((key) => key.split('.').reduce((inner, step) => asRecord(inner)?.[step], value))
    .reduce((first, next) => first ?? next, undefined);

export const asList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

export const recordsOf = (value: unknown): InvestRecord[] => asList(value).filter(isRecord);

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
export function extractList(value: unknown): InvestRecord[] {
  const payload = unwrapInvestData(value);
  return recordsOf([payload, ...LIST_KEYS.map((key) => pick(payload, key))].find(Array.isArray));
}

/** Null and the empty text count as 0; what is missing is no number. */
export function toNumberOrNull(value: unknown): number | null {
  const number = typeof value === 'object' && value !== null ? NaN : Number(value);
  return Number.isFinite(number) ? number : null;
}

export const firstPositiveNumber = (...values: unknown[]): number | null =>
  values.map(toNumberOrNull).find((number) => number !== null && number > 0) ?? null;

/** Scores come out of 1, out of 10 and out of 100. */
export function normalizeScore100(value: unknown, fallback = 50): number {
  const score = toNumberOrNull(value);
  if (score === null) return fallback;
  const scale = score <= 1 ? 100 : score <= 10 ? 10 : 1;
  return roundTo(clamp(score * scale, 0, 100));
}
