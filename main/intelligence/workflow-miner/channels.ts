/*
 * Registers the `miner:` channels. The three for efficiency each name a label for the log, a check
 * for each argument and a fallback answer, and pass on to the functions of `efficiency.ts`; the
 * other two answer with constants.
 */
import { intelligenceRows } from '#bridge/intelligence.ts';
import { noArgs, registerChannels } from '../../platform/register.ts';
import { anything, isNumber, isText, optional, recordWith } from '../../support/values/checked.ts';
import { addTable } from '../../storage/database/database.ts';
import { efficiencyRecords } from '../../storage/tables/efficiency-records.ts';
import { answering } from '../answering.ts';
import { costBenefitReport, efficiencyHistory, recordEfficiency } from './efficiency.ts';

/**
 * Null passes as well as a missing value; the functions behind replace both by their defaults.
 */
const maybeNumber = optional(isNumber);
/**
 * `assistedMs` is the one number that a record must have.
 */
const isEfficiencyRecord = recordWith({
  solutionId: isText,
  taskName: isText,
  assistedMs: isNumber,
  manualMs: maybeNumber,
  share: maybeNumber,
  runId: optional(isText),
  timestamp: anything,
});

export function setupWorkflowMinerIPC() {
  // The tests set up the channels before they open the database, so the table is announced here
  // and not created through an open connection.
  addTable(efficiencyRecords);
  return registerChannels(intelligenceRows.miner, {
    'miner:recordEfficiency': answering(
      '[WorkflowMiner] recordEfficiency error:',
      [isEfficiencyRecord],
      recordEfficiency,
      { ok: false },
    ),
    'miner:costBenefitReport': answering(
      '[WorkflowMiner] costBenefitReport error:',
      [isText, maybeNumber],
      costBenefitReport,
      null,
    ),
    'miner:efficiencyHistory': answering(
      '[WorkflowMiner] efficiencyHistory error:',
      [optional(isText), maybeNumber],
      efficiencyHistory,
      [],
    ),
    // The solution picker asks for a guess at the user's trade; none is made.
    'miner:scan': noArgs(() => ({ status: 'ok', message: 'scan not implemented' })),
    'miner:industry': noArgs(() => ({ industry: 'unknown' })),
  });
}
