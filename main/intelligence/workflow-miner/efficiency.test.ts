/*
 * Exercises the efficiency channels against a real database, from the recorded task to the report
 * and the history by day. Times are in milliseconds, and tasks without a time of their own are
 * measured against the benchmarks.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { usePlatform } from '../../platform/index.ts';
import { memoryPlatform, type MemoryPlatform } from '../../platform/memory.ts';
import { closeDatabase, getDb, initDatabase } from '../../storage/database/database.ts';
import { setupWorkflowMinerIPC } from './channels.ts';

const MINUTE = 60_000;

let desktop: MemoryPlatform;
beforeEach(async () => {
  desktop = memoryPlatform();
  usePlatform(desktop.platform);
  setupWorkflowMinerIPC();
  await initDatabase();
});
afterEach(() => {
  // Gives back the real clock and `console.error`, which some tests replace.
  vi.restoreAllMocks();
  closeDatabase();
});

const call = (action: string, ...args: unknown[]) => desktop.call(`miner:${action}`, ...args);
const record = (taskName: string, assistedMs?: number, manualMs?: number | null) =>
  call('recordEfficiency', { solutionId: 'law', taskName, assistedMs, manualMs });

test('tasks are summed up by name, against the given time or the usual one', async () => {
  expect(await call('costBenefitReport', 'law')).toBeNull();
  // The name holds two benchmark keys. 财务分析 stands first in the list, so 15 minutes count and not
  // the 60 of 研报生成.
  await record('A 研报生成与财务分析', MINUTE, null);
  await record('A 研报生成与财务分析', 2 * MINUTE + 1);
  await record('B', 30 * MINUTE);
  await record('C', 7 * MINUTE - 1, 0);
  // By hand 15 + 15 + 20 + 0 = 50 minutes, assisted 40, as the odd milliseconds cancel out. The
  // given 0 of C is kept and not replaced by the usual 20. The average of A, 90,000.5, is rounded
  // up.
  expect(await call('costBenefitReport', 'law', null)).toMatchObject({
    period: '最近 30 天',
    taskCount: 4,
    totalManualMs: 50 * MINUTE,
    savedMs: 10 * MINUTE,
    savedPercent: 20,
    tasks: [
      { count: 2, avgManualMs: 15 * MINUTE, avgAssistedMs: 90_001, savedPercent: 90 },
      { name: 'B', avgManualMs: 20 * MINUTE, savedPercent: -50 },
      { name: 'C', avgManualMs: 0, savedPercent: 0 },
    ],
  });
  // Now 70 minutes stand against 139; the total saving stops at 0, not below.
  await record('B', 99 * MINUTE);
  expect(await call('costBenefitReport', 'law')).toMatchObject({ savedMs: 0, savedPercent: 0 });
});

test('a run counts once, by as much as it did', async () => {
  const run = { solutionId: 'law', taskName: '审查', runId: 'r' };
  await call('recordEfficiency', { ...run, assistedMs: MINUTE, share: 0.2 });
  const report = () => call('costBenefitReport', 'law');
  // A fifth of the usual 20 minutes.
  expect(await report()).toMatchObject({ taskCount: 1, totalManualMs: 4 * MINUTE });
  // The same `runId` replaces the first record, so 20 minutes count for `r`, and half of 20 for
  // `s`.
  await call('recordEfficiency', { ...run, assistedMs: 5 * MINUTE, share: 1 });
  await call('recordEfficiency', { ...run, runId: 's', assistedMs: MINUTE, share: 0.5 });
  expect(await report()).toMatchObject({
    taskCount: 2,
    totalManualMs: 30 * MINUTE,
    totalAssistedMs: 6 * MINUTE,
  });
});

test('the period begins at a time of day, and a history may cover every solution', async () => {
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-03-10T12:00:00Z'));
  // Written directly, because the channel offers no way to choose `recorded_at`.
  const insert = getDb()!.prepare(
    `INSERT INTO efficiency_records (solution_id, task_name, manual_ms, assisted_ms, recorded_at)
     VALUES (?, '审查', 10, 1, ?)`,
  );
  // The apostrophe would end a text in SQL if the id were not bound as a parameter.
  insert.run("o'brien", '2026-03-09 08:00:00');
  insert.run('law', '2026-03-03 11:59:59');
  insert.run('law', '2026-03-03 12:00:00');
  const day = { manual_ms: 10, assisted_ms: 1, count: 1 };
  const [first, second] = ['2026-03-03', '2026-03-09'].map((date) => ({ day: date, ...day }));
  // Seven days back from noon is 2026-03-03 12:00:00: that very second counts, the one before does
  // not. The empty solution stands for all.
  expect(await call('efficiencyHistory', '', 7)).toEqual([first, second]);
  expect(await call('efficiencyHistory', "o'brien", 7)).toEqual([second]);
  expect(await call('costBenefitReport', 'law', 7)).toMatchObject({ taskCount: 1 });
});

test('a record without its time is refused; without a database nothing fails', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  expect(await record('审查')).toEqual({ ok: false });
  expect(await call('efficiencyHistory')).toEqual([]);
  // `afterEach` closes once more, so closing twice has to work.
  closeDatabase();
  expect(await record('审查', 1)).toEqual({ ok: false });
  expect(await call('costBenefitReport', 'law')).toBeNull();
});
