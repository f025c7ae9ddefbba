/*
 * Measures how much time assisted work saves. `recordEfficiency` settles the manual time when a
 * task is recorded, so later changes to the benchmarks leave stored records as they are. The
 * report and the history read sums back from the table for a span of days.
 */
import type { CostBenefitReport, EfficiencyRecord } from '#bridge/records/efficiency.ts';
import type { DatabaseAdapter } from '../../storage/database/adapter.ts';
import {
  efficiencyByDay,
  efficiencyByTask,
  setEfficiency,
} from '../../storage/tables/efficiency-records.ts';
import type { Received } from '../../support/values/checked.ts';
import { daysAgo } from '../../support/values/days-ago.ts';

const DEFAULT_DAYS = 30;
const DEFAULT_MANUAL_MINUTES = 20;

/** Minutes that a task takes by hand; the first key that its name holds counts. */
const MANUAL_BENCHMARKS: [key: string, minutes: number][] = [
  ['个股深度分析', 25],
  ['行业深度研究', 45],
  ['Torva 五维评分', 20],
  ['AI 产业链分析', 30],
  ['财务分析', 15],
  ['研报生成', 60],
  ['估值建模', 40],
  ['合规检查', 10],
];

/**
 * Order in the list decides, not the length of the key: a name with both 财务分析 and 研报生成 gets 15
 * minutes.
 */
const getManualBenchmark = (taskName: string): number =>
  (MANUAL_BENCHMARKS.find(([key]) => taskName.includes(key))?.[1] ?? DEFAULT_MANUAL_MINUTES) *
  60_000;

export function recordEfficiency(
  db: DatabaseAdapter,
  record: Received<Omit<EfficiencyRecord, 'timestamp'>>,
): { ok: boolean } {
  const { solutionId, taskName, assistedMs, runId } = record;
  // `??` lets a given 0 stand; just null or a missing value falls back on the benchmark.
  const whole = record.manualMs ?? getManualBenchmark(taskName);
  // A run that did 0.2 of a 20-minute task is credited with 4 minutes.
  const manualMs = Math.round(whole * (record.share ?? 1));
  setEfficiency(db, { solutionId, taskName, assistedMs, manualMs, runId });
  return { ok: true };
}

/**
 * Without manual time there is nothing to compare with, so the result is 0 and not a division by
 * zero.
 */
const percent = (part: number, whole: number): number =>
  whole > 0 ? Math.round((part * 100) / whole) : 0;

export function costBenefitReport(
  db: DatabaseAdapter,
  solutionId: string,
  days?: number,
): CostBenefitReport | null {
  const span = days ?? DEFAULT_DAYS;
  const tasks = efficiencyByTask(db, solutionId, daysAgo(span));
  // Null tells "nothing recorded" apart from "nothing saved"; it also keeps `count` from being
  // missing below.
  if (tasks.length === 0) return null;
  const total = (column: 'manual_ms' | 'assisted_ms' | 'count') =>
    tasks.reduce((sum, task) => sum + task[column], 0);
  // The total is held at 0, while a single task may show a loss: 30 minutes against 20 give -50
  // percent.
  const savedMs = Math.max(0, total('manual_ms') - total('assisted_ms'));
  return {
    solutionId,
    period: `最近 ${span} 天`,
    taskCount: total('count'),
    totalManualMs: total('manual_ms'),
    totalAssistedMs: total('assisted_ms'),
    savedMs,
    savedPercent: percent(savedMs, total('manual_ms')),
    tasks: tasks.map(({ name, count, manual_ms, assisted_ms }) => ({
      name,
      count,
      avgManualMs: Math.round(manual_ms / count),
      avgAssistedMs: Math.round(assisted_ms / count),
      savedPercent: percent(manual_ms - assisted_ms, manual_ms),
    })),
  };
}

export const efficiencyHistory = (db: DatabaseAdapter, solutionId?: string, days?: number) =>
  efficiencyByDay(db, solutionId, daysAgo(days ?? DEFAULT_DAYS));
