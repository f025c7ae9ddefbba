import { intelligenceRows } from '#bridge/intelligence.ts';
import { registerChannels } from '../../platform/register.ts';
import type { DatabaseAdapter } from '../../storage/database/adapter.ts';
import { addTable, getDb } from '../../storage/database/database.ts';
import { efficiencyRecords } from '../../storage/tables/efficiency-records.ts';
import { isNumber, isText, optional, recordWith, withArgs } from '../../support/checked.ts';
import { costBenefitReport, efficiencyHistory, recordEfficiency } from './efficiency.ts';

/** These channels never fail: without a database, and after any error, the answer is `otherwise`. */
const answering =
  <Args extends unknown[], Result>(
    name: string,
    checks: ((value: unknown) => boolean)[],
    work: (db: DatabaseAdapter, ...args: Args) => Result,
    otherwise: NoInfer<Result>,
  ) =>
  (...args: Args): Result => {
    const db = getDb();
    if (!db) return otherwise;
    try {
      return withArgs(checks, (...given: Args) => work(db, ...given))(...args);
    } catch (error) {
      console.error(`[WorkflowMiner] ${name} error:`, error);
      return otherwise;
    }
  };

const maybeNumber = optional(isNumber);
const isEfficiencyRecord = recordWith({
  solutionId: isText,
  taskName: isText,
  assistedMs: isNumber,
  manualMs: maybeNumber,
});

export function setupWorkflowMinerIPC() {
  addTable(efficiencyRecords);
  return registerChannels(intelligenceRows.miner, {
    'miner:recordEfficiency': answering(
      'recordEfficiency',
      [isEfficiencyRecord],
      recordEfficiency,
      { ok: false },
    ),
    'miner:costBenefitReport': answering(
      'costBenefitReport',
      [isText, maybeNumber],
      costBenefitReport,
      null,
    ),
    'miner:efficiencyHistory': answering(
      'efficiencyHistory',
      [optional(isText), maybeNumber],
      efficiencyHistory,
      [],
    ),
    // The solution picker asks for a guess at the user's trade; none is made.
    'miner:scan': () => ({ status: 'ok' as const, message: 'scan not implemented' }),
    'miner:industry': () => ({ industry: 'unknown' }),
  });
}
