/*
 * Connects the page's memory requests to the functions that read, change and learn what is
 * remembered. Nothing is registered until the setup function is called. Each entry pairs a channel
 * with checks for its arguments, in the order the handler takes them, and most handlers are passed
 * on as they are.
 */
import { intelligenceRows } from '#bridge/intelligence.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { isNumber, isRecord, isText, optional, recordWith } from '../../support/values/checked.ts';
import { clearParams } from '../../storage/tables/frequent-params.ts';
import { clearFacts } from '../../storage/tables/memory-facts.ts';
import { clearMemoryRows } from '../../storage/tables/user-memory.ts';
import { db } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';
import { askedFact, changeProfile, forgetFact, getFacts, upsertFact } from './facts.ts';
import { learnFromConversation } from './learn.ts';
import { getTopParams, recordParamUsage } from './params.ts';
import { buildMemoryPromptText, buildMemorySummary } from './prompt.ts';
import { getPreferences, getProfile, updatePreferences } from './records.ts';

export { setMemoryDb, setMemoryMainWindow } from './state.ts';

/**
 * Without a database it reports failure and sends nothing. The page is told only after all three
 * tables are cleared, so a clear that throws leaves it without the event.
 */
function reset(): { success: boolean } {
  if (!db) return { success: false };
  for (const clear of [clearMemoryRows, clearFacts, clearParams]) clear(db);
  mainPage.send('memory:reset');
  return { success: true };
}

const maybeText = optional(isText);
/**
 * The four plain checks are for what a fact must have; source and solution may be left out.
 */
const isFact = recordWith({
  category: isText,
  key: isText,
  value: isText,
  confidence: isNumber,
  source: maybeText,
  solutionId: maybeText,
});

/**
 * Profile changes and deletions go through functions that keep facts and profile in step. A fact
 * upserted here is stored as a fact only; copying it into the profile happens when a message is
 * learned from.
 */
export const setupUserMemoryIPC = () =>
  registerChannels(intelligenceRows.memory, {
    'memory:getProfile': noArgs(getProfile),
    'memory:updateProfile': withArgs([isRecord], changeProfile),
    'memory:getPreferences': noArgs(getPreferences),
    'memory:updatePreferences': withArgs([isRecord], updatePreferences),
    'memory:getFacts': withArgs([maybeText, maybeText, optional(isNumber)], getFacts),
    'memory:askedFact': withArgs([isText, maybeText], askedFact),
    'memory:upsertFact': withArgs([isFact], upsertFact),
    'memory:deleteFact': withArgs([isText], forgetFact),
    'memory:recordParamUsage': withArgs([isText, optional(isRecord)], (toolId, params) => {
      // The answer is fixed, whatever the recording returns; only a throw prevents it.
      recordParamUsage(toolId, params);
      return { recorded: true };
    }),
    'memory:getTopParams': withArgs([maybeText, optional(isNumber)], getTopParams),
    'memory:getSummary': withArgs([maybeText], buildMemorySummary),
    'memory:getPromptText': withArgs([maybeText], buildMemoryPromptText),
    'memory:learn': withArgs([isText, maybeText, maybeText], learnFromConversation),
    'memory:reset': noArgs(reset),
  });
