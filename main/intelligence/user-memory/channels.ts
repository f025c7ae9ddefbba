import { intelligenceRows } from '#bridge/intelligence.ts';
import { registerChannels } from '../../platform/register.ts';
import { deleteFact, getFacts, upsertFact } from './facts.ts';
import { db, page } from './state.ts';
import { learnFromConversation } from './learn.ts';
import { getTopParams, recordParamUsage } from './params.ts';
import { buildMemoryPromptText, buildMemorySummary } from './prompt.ts';
import { getPreferences, getProfile, updatePreferences, updateProfile } from './records.ts';

export { setMemoryDb, setMemoryMainWindow } from './state.ts';

function reset(): { success: boolean } {
  if (!db) return { success: false };
  db.exec('DELETE FROM user_memory; DELETE FROM memory_facts; DELETE FROM frequent_params;');
  page.send('memory:reset', {});
  return { success: true };
}

export const setupUserMemoryIPC = () =>
  registerChannels(intelligenceRows.memory, {
    'memory:getProfile': getProfile,
    'memory:updateProfile': updateProfile,
    'memory:getPreferences': getPreferences,
    'memory:updatePreferences': updatePreferences,
    'memory:getFacts': getFacts,
    'memory:upsertFact': upsertFact,
    'memory:deleteFact': deleteFact,
    'memory:recordParamUsage': (toolId, params) => {
      recordParamUsage(toolId, params);
      return { recorded: true };
    },
    'memory:getTopParams': getTopParams,
    'memory:getSummary': buildMemorySummary,
    'memory:getPromptText': buildMemoryPromptText,
    'memory:learn': learnFromConversation,
    'memory:reset': reset,
  });
