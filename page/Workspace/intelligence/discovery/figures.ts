import type { DetectedPattern } from '#bridge/records/behavior.ts';
import { formatFixed } from '#page/ui/format/index.ts';

/** 45秒, 2分钟, 1.5小时 */
export function formatDurationShort(ms: number): string {
  if (ms < 60_000) return `${Math.round(ms / 1000)}秒`;
  if (ms < 3_600_000) return `${Math.round(ms / 60_000)}分钟`;
  return `${formatFixed(ms / 3_600_000, 1)}小时`;
}

export const savedMinutes = (pattern: DetectedPattern): number =>
  pattern.estimatedManualMinutes - pattern.estimatedAiMinutes;

export const speedUp = ({ estimatedManualMinutes, estimatedAiMinutes }: DetectedPattern): number =>
  estimatedAiMinutes > 0 ? Math.round(estimatedManualMinutes / estimatedAiMinutes) : 10;

/** Routines are counted over 30 days, sequences over 7. */
const timesAWeek = ({ type, frequency }: DetectedPattern): number =>
  type === 'time_routine' ? (frequency * 7) / 30 : frequency;

export const weeklySaving = (patterns: DetectedPattern[]): number =>
  Math.round(patterns.reduce((sum, one) => sum + savedMinutes(one) * timesAWeek(one), 0));
