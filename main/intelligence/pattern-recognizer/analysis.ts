import type { DetectedPattern, PatternAnalysisResult } from '#bridge/records/behavior.ts';
import type { DatabaseAdapter } from '../../storage/database/adapter.ts';
import { getDb, onExchange } from '../../storage/database/database.ts';
import { storePattern } from '../../storage/tables/detected-patterns.ts';
import { notifyNewPatterns } from './notify.ts';
import { analyzeTimeRoutines } from './routines.ts';
import { analyzeFrequentSequences } from './sequences.ts';

const PATTERNS_AT_MOST = 20;
const NOTHING: PatternAnalysisResult = { patterns: [], newCount: 0 };

let latest: Promise<unknown> = Promise.resolve();
let cancel = new AbortController();

const noneAfter = (errorLine: string) => (error: unknown) => {
  console.error(`[PatternRecognizer] ${errorLine}`, error);
  return [];
};

/** Answers those that were not stored before. */
const persistPatterns = (db: DatabaseAdapter, patterns: DetectedPattern[]): DetectedPattern[] =>
  patterns.filter((pattern) => {
    try {
      return storePattern(db, pattern);
    } catch (error) {
      console.error('[PatternRecognizer] 持久化失败:', error);
      return false;
    }
  });

async function analyze(signal: AbortSignal): Promise<PatternAnalysisResult> {
  const db = getDb();
  if (!db) return NOTHING;
  const found = [
    ...(await analyzeFrequentSequences(db, signal, PATTERNS_AT_MOST).catch(
      noneAfter('序列分析失败:'),
    )),
    ...(await analyzeTimeRoutines(db, signal).catch(noneAfter('时间规律分析失败:'))),
  ];
  // Counts of half the log must not replace those of the whole.
  if (signal.aborted) return NOTHING;
  const patterns = found.toSorted((a, b) => b.confidence - a.confidence).slice(0, PATTERNS_AT_MOST);
  const newPatterns = persistPatterns(db, patterns);
  notifyNewPatterns(newPatterns);
  return { patterns, newCount: newPatterns.length };
}

/** An analysis pauses for other calls, so a second one waits for its end. */
export function runPatternAnalysis(): Promise<PatternAnalysisResult> {
  const { signal } = cancel;
  const result = latest.then(() => analyze(signal));
  latest = result.catch(noneAfter('分析失败:'));
  return result;
}

export async function cancelAnalyses(): Promise<void> {
  cancel.abort();
  cancel = new AbortController();
  await latest;
}

onExchange(() => void cancelAnalyses());
