/*
 * Formats money and ROI for the panel and the role list. The amount's size is tested before
 * rounding: 12345 gives ¥1.2万.
 */
import { TrendingDown, TrendingUp } from 'lucide-react';
import { formatFixed, roundTo } from '#page/ui/format/index.ts';
import { toneText, type Tone } from '#page/ui/look/tone.ts';

/** ¥1.2万; below ten thousand, whole yuan. */
export const moneyText = (yuan: number): string =>
  Math.abs(yuan) >= 10_000 ? `¥${formatFixed(yuan / 10_000, 1)}万` : `¥${roundTo(yuan)}`;

/**
 * From 100 up is good, 0 up to 100 is a warning, and below zero is bad.
 */
export function roiTone(percent: number): Tone {
  if (percent >= 100) return 'good';
  return percent >= 0 ? 'warn' : 'bad';
}

export function RoiFigure({ percent }: { percent: number }) {
  const Arrow = percent >= 0 ? TrendingUp : TrendingDown;
  return (
    <span className={`inline-flex items-center gap-1 tabular-nums ${toneText[roiTone(percent)]}`}>
      {formatFixed(percent, 1)}%<Arrow aria-hidden />
    </span>
  );
}
