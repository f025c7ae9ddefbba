import { intelligenceRows } from '#bridge/intelligence.ts';
import type { PatternStatus } from '#bridge/records/behavior.ts';
import { registerChannels } from '../../platform/register.ts';
import { addTable } from '../../storage/database/database.ts';
import {
  detectedPatterns,
  listPatterns,
  setPatternStatus,
} from '../../storage/tables/detected-patterns.ts';
import { isBoolean, isText, optional, withArgs } from '../../support/values/checked.ts';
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
    (db, id: string) => {
      setPatternStatus(db, id, status);
      return { success: true };
    },
    { success: false },
  );

export function setupPatternRecognizerIPC() {
  addTable(detectedPatterns);
  return registerChannels(intelligenceRows.pattern, {
    'pattern:enabled': isRecognizing,
    'pattern:setEnabled': withArgs([isBoolean], async (enabled: boolean) => {
      await setRecognizing(enabled);
      return { success: true as const, enabled };
    }),
    'pattern:list': answering(
      '[PatternRecognizer] 查询失败:',
      [optional(isText)],
      listPatterns,
      [],
    ),
    'pattern:analyze': runPatternAnalysis,
    'pattern:accept': deciding('accepted'),
    'pattern:dismiss': deciding('dismissed'),
    'pattern:automate': deciding('automated'),
    'pattern:registerSolutionPatterns': withArgs([Array.isArray], (rules: unknown[]) => ({
      success: true as const,
      totalRules: registerSolutionPatterns(rules),
    })),
  });
}
