import type { DetectedPattern } from '#bridge/records/behavior.ts';
import type { EfficiencyHistoryDay } from '#bridge/records/efficiency.ts';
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

/** What the runs of these days have saved: their time was taken, and no estimate of a pattern counts. */
export const measuredMinutes = (days: EfficiencyHistoryDay[]): number =>
  Math.round(days.reduce((sum, day) => sum + day.manual_ms - day.assisted_ms, 0) / 60_000);
