import type { ResultOf } from '#bridge/calculators/index.ts';
import { readNumber } from '../args.ts';
import { bracketOf } from '../money.ts';

/** A score's inputs, as they came from outside. */
export type Params = Readonly<Record<string, unknown>>;

export type ScoreResult = Exclude<ResultOf<'calc_clinical_score'>, { error: string }>;

interface Tier {
  upTo: number;
  risk_level: string;
  interpretation: string;
  recommendations: string;
}

/** The texts that belong to a score. */
export function graded(score: number, tiers: readonly Tier[]): ScoreResult {
  const { upTo: _, ...texts } = bracketOf(tiers, score);
  return { score, ...texts };
}

export const yes = (params: Params, name: string): boolean => Boolean(params[name]);

const isMissing = (value: unknown): boolean =>
  value === undefined || value === null || (typeof value === 'string' && value.trim() === '');

function read(value: unknown): number | undefined {
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  return typeof value === 'string' ? readNumber(value) : undefined;
}

/** An item that counts as nothing when it is left out. */
export function item(params: Params, name: string, missing = 0): number {
  const value = params[name];
  if (isMissing(value)) return missing;
  const number = typeof value === 'boolean' ? Number(value) : read(value);
  if (number === undefined) throw new Error(`${name} 不是数字`);
  return number;
}

/** Measurements that the score can't do without; the failure names all that are missing. */
export function measured<Name extends string>(
  params: Params,
  labels: Readonly<Record<Name, string>>,
): Record<Name, number> {
  const entries = Object.entries(labels) as [Name, string][];
  const missing = entries.filter(([name]) => read(params[name]) === undefined);
  if (missing.length > 0) {
    const list = missing.map(([name, label]) => `${label}（${name}）`).join('、');
    throw new Error(`缺少数值或数值无效: ${list}`);
  }
  return Object.fromEntries(entries.map(([name]) => [name, read(params[name])])) as Record<
    Name,
    number
  >;
}

export const clamp = (value: number, low: number, high: number): number =>
  Math.min(Math.max(value, low), high);

/** One point for each limit that the value stays below, or that it reaches. */
export const below = (value: number, limits: readonly number[]): number =>
  limits.filter((limit) => value < limit).length;
export const reaching = (value: number, limits: readonly number[]): number =>
  limits.filter((limit) => value >= limit).length;
