import { lookUp } from '#page/ui/format/index.ts';
import type { Tone } from '#page/ui/look/tone.ts';
import { displayField, displayValue } from '../client/display.ts';
import { asRecord, extractList, pick, type InvestRecord } from '../client/values.ts';

const DIRECTIONS = {
  positive: '偏多',
  long: '偏多',
  bullish: '偏多',
  negative: '偏空',
  short: '偏空',
  bearish: '偏空',
  neutral: '中性',
};
const SIGNAL_CATEGORIES = { leading: '领先信号', coincident: '同步信号', lagging: '滞后信号' };

export const quadrantLabel = (record: InvestRecord): string =>
  displayField(
    record,
    ['quadrant', 'current_quadrant', 'china_quadrant', 'overall_advice', 'verdict'],
    '待判断',
  );

export function directionLabel(direction: unknown): string {
  const word = displayValue(direction, '待定').toLowerCase();
  return lookUp(DIRECTIONS, word) ?? word;
}

export const signalCategoryLabel = (category: unknown): string =>
  lookUp(SIGNAL_CATEGORIES, category) ?? displayValue(category, '信号');

/** A score above 10 is out of 100, any other out of 10. */
export const scoreBarFill = (score: number): number => (score > 10 ? score : score * 10);

export function scoreBarColour(score: number | null): Tone {
  if (score === null) return 'neutral';
  const [good, fair] = score > 10 ? [70, 50] : [7, 4];
  return score >= good ? 'good' : score >= fair ? 'warn' : 'bad';
}

export function pillarList(record: InvestRecord): InvestRecord[] {
  const pillars = extractList(record['pillars']);
  if (pillars.length > 0) return pillars;
  return Object.entries(asRecord(pick(record, 'pillar_scores', 'scores')) ?? {}).map(
    ([name, score]) => ({
      name,
      score,
      direction: lookUp(asRecord(record['pillar_directions']) ?? {}, name),
      confidence: lookUp(asRecord(record['pillar_confidence']) ?? {}, name),
    }),
  );
}

export function signalList(record: InvestRecord): InvestRecord[] {
  const grouped = Object.entries(asRecord(record['signal_groups']) ?? {}).flatMap(
    ([group, signals]) =>
      extractList(signals).map((signal) => ({ ...signal, category: signal['category'] ?? group })),
  );
  const lists = [extractList(record['raw_signals']), extractList(record['signals'])];
  return lists.find((signals) => signals.length > 0) ?? grouped;
}
