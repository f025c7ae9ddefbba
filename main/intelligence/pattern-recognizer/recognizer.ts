import { getFlag, onOtherConsents, setFlag } from '../../shell/module-flags/flags.ts';
import { cancelAnalyses, runPatternAnalysis } from './analysis.ts';

const ANALYSIS_INTERVAL_MS = 4 * 3_600_000;
const FIRST_ANALYSIS_MS = 30_000;

let first: NodeJS.Timeout | undefined;
let repeating: NodeJS.Timeout | undefined;

const analyze = (): void => void runPatternAnalysis();

export const isRecognizing = (): boolean => repeating !== undefined;

export function startPatternRecognizer(): void {
  if (repeating) return;
  first = setTimeout(analyze, FIRST_ANALYSIS_MS);
  repeating = setInterval(analyze, ANALYSIS_INTERVAL_MS);
  console.log('[PatternRecognizer] 已启动（每 4h 分析一次）');
}

export async function stopPatternRecognizer(): Promise<void> {
  clearTimeout(first);
  clearInterval(repeating);
  first = repeating = undefined;
  await cancelAnalyses();
  console.log('[PatternRecognizer] 已停止');
}

async function turn(enabled: boolean): Promise<void> {
  if (enabled) startPatternRecognizer();
  else if (repeating) await stopPatternRecognizer();
}
onOtherConsents(() => void turn(getFlag('patternRecognizer') === true));

export async function setRecognizing(enabled: boolean): Promise<void> {
  setFlag('patternRecognizer', enabled);
  await turn(enabled);
}
