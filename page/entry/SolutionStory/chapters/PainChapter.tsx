/*
 * Opens the story with the solution's tagline, description, metrics and the time saved, each
 * coming in on its own stretch of the chapter's progress. The stretches overlap, so the next part
 * begins before the last has settled. The arrow at the bottom invites scrolling and is gone by
 * 0.3.
 */
import { ChevronDown } from 'lucide-react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { holdClauses } from '#page/ui/format/index.ts';
import { countUp, rangeProgress, rising, slidingIn } from '../timeline.ts';

interface PainChapterProps extends Pick<
  SolutionDefinition,
  'tagline' | 'description' | 'profitMetrics' | 'valueEquivalent'
> {
  progress: number;
}

export function PainChapter(props: PainChapterProps) {
  const { progress: p, tagline, description, profitMetrics, valueEquivalent: value } = props;
  // Fades the list and is also the clock for its lines: line i slides in from 0.2 * i to 0.2 * i +
  // 0.6 of it. The third runs from 0.4 to 1, the last that fits fully.
  const metrics = rangeProgress(p, 0.35, 0.6);
  // Drives both the fading in and the counting, so the figures are seen to count up.
  const figures = rangeProgress(p, 0.5, 0.75);
  return (
    <>
      <h1
        className="text-poster font-strong break-keep wrap-anywhere [@media(height<32rem)]:text-display"
        style={rising(rangeProgress(p, 0.1, 0.3), 20)}
      >
        {holdClauses(tagline)}
      </h1>
      <p
        className="mt-4 max-w-160 text-title text-muted"
        style={rising(rangeProgress(p, 0.2, 0.4), 15)}
      >
        {description}
      </p>
      <ul className="mt-8 space-y-2 text-title" style={{ opacity: metrics }}>
        {profitMetrics.map((metric, i) => (
          <li key={metric} style={slidingIn(rangeProgress(metrics, 0.2 * i, 0.2 * i + 0.6), 30)}>
            <span className="text-accent">→</span> {metric}
          </li>
        ))}
      </ul>
      {value && (
        <div className="mt-10" style={{ opacity: figures }}>
          <p className="flex items-baseline gap-5 text-wordmark font-strong tabular-nums">
            <span className="text-muted">{countUp(value.humanHours, figures)} 小时</span>
            <span className="text-faint">→</span>
            <span className="text-accent">{countUp(value.kivMinutes, figures)} 分钟</span>
          </p>
          <p className="mt-3 text-muted">加速 {value.acceleration}</p>
        </div>
      )}
      <ChevronDown
        aria-hidden
        className="absolute bottom-6 left-1/2 text-muted"
        style={{ opacity: 1 - rangeProgress(p, 0.2, 0.3) }}
      />
    </>
  );
}
