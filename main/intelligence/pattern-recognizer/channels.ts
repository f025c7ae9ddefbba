import { intelligenceRows } from '#bridge/intelligence.ts';
import type { PatternStatus } from '#bridge/records/behavior.ts';
import { noArgs, registerChannels, withArgs } from '../../platform/register.ts';
import { anything, isBoolean, isText, listOf, optional } from '../../support/values/checked.ts';
import { addTable } from '../../storage/database/database.ts';
import {
  detectedPatterns,
  listPatterns,
  setPatternStatus,
} from '../../storage/tables/detected-patterns.ts';
import { answering } from '../answering.ts';
import { runPatternAnalysis } from './analysis.ts';
import { isRecognizing, setRecognizing } from './recognizer.ts';
import { registerSolutionPatterns } from './rules.ts';

export { setPatternRecognizerMainWindow } from './notify.ts';
export { startPatternRecognizer, stopPatternRecognizer } from './recognizer.ts';

const deciding = (status: PatternStatus) =>
  answering(
    '[PatternRecognizer] 状态更新失败:',
    [isText],
    (db, id) => {
      setPatternStatus(db, id, status);
      return { success: true };
    },
    { success: false },
  );

export function setupPatternRecognizerIPC() {
  addTable(detectedPatterns);
  return registerChannels(intelligenceRows.pattern, {
    'pattern:enabled': noArgs(isRecognizing),
    'pattern:setEnabled': withArgs([isBoolean], async (enabled) => {
      await setRecognizing(enabled);
      return { success: true, enabled };
    }),
    'pattern:list': answering(
      '[PatternRecognizer] 查询失败:',
      [optional(isText)],
      listPatterns,
      [],
    ),
    'pattern:analyze': noArgs(runPatternAnalysis),
    'pattern:accept': deciding('accepted'),
    'pattern:dismiss': deciding('dismissed'),
    'pattern:automate': deciding('automated'),
    'pattern:registerSolutionPatterns': withArgs([listOf(anything)], (rules) => ({
      success: true,
      totalRules: registerSolutionPatterns(rules),
    })),
  });
}
