/*
 * Turns the raw words and scores of a four-pillar view into Chinese labels, bar lengths and tones.
 */
import type { Tone } from '#page/ui/look/tone.ts';
import { inWords } from '../client/display.ts';
import type { FourPillarView } from './records.ts';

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

export const quadrantLabel = ({ quadrant }: FourPillarView): string => quadrant || '待判断';

/**
 * Lower-casing comes first because the table's keys are lower case: 'Bullish' is found as
 * 'bullish' and reads 偏多.
 */
export const directionLabel = (direction: string): string =>
  inWords(DIRECTIONS, direction.toLowerCase()) || '待定';

export const signalCategoryLabel = (category: string): string =>
  inWords(SIGNAL_CATEGORIES, category) || '信号';

/** A score above 10 is out of 100, any other out of 10. */
export const scoreBarFill = (score: number): number => (score > 10 ? score : score * 10);

export function scoreBarColour(score: number | null): Tone {
  if (score === null) return 'neutral';
  // The switch at 10 must stay the same as in scoreBarFill. So 65 is held against 70 and 50 and
  // gives warn, while 8 is held against 7 and 4 and gives good.
  const [good, fair] = score > 10 ? [70, 50] : [7, 4];
  return score >= good ? 'good' : score >= fair ? 'warn' : 'bad';
}
