/*
 * Compares the hours of manual work with the minutes the experts need, then shows the speed-up and
 * the metrics. One stretch of progress moves the figures and both bars, so they reach their final
 * values together at 0.6. The speed-up and the metrics start around that point. A solution without
 * valueEquivalent shows just the title and the metrics.
 */
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { countUp, easeOutCubic, growing, rangeProgress, slidingIn } from '../timeline.ts';
import { ChapterTitle } from './ChapterTitle.tsx';

interface BarProps {
  label: string;
  value: string;
  /** Of the whole length: 0 to 1. */
  share: number;
  /**
   * Whole class names, since Tailwind finds classes by reading the source and would miss names put
   * together from pieces.
   */
  colour: { text: string; fill: string };
  /** However short, it can be seen. */
  minWidth?: number;
}

/**
 * A share of 0.5 gives a width of 50 %. React writes the number minWidth as pixels, and it wins
 * over a smaller width.
 */
function Bar({ label, value, share, colour, minWidth = 0 }: BarProps) {
  return (
    <div>
      <p className="mb-1.5 flex items-baseline justify-between">
        {label}
        <span className={`text-figure font-strong tabular-nums ${colour.text}`}>{value}</span>
      </p>
      <div className="h-3 rounded-full bg-hover">
        <div
          className={`h-full rounded-full ${colour.fill}`}
          style={{ width: `${share * 100}%`, minWidth }}
        />
      </div>
    </div>
  );
}

interface RoiChapterProps extends Pick<SolutionDefinition, 'profitMetrics' | 'valueEquivalent'> {
  progress: number;
}

export function RoiChapter({ progress: p, profitMetrics, valueEquivalent }: RoiChapterProps) {
  const compared = rangeProgress(p, 0.2, 0.6);
  // The bars use the eased value, while the figures and the opacity use the plain one. The second
  // bar is on the scale of the first, hours turned into minutes: 5 minutes against 40 hours fill 5
  // / 2400 of it. Hence its minimum of 24 pixels, which applies only once filled is above 0, so
  // that no stub shows beforehand. humanHours must not be 0, as it divides.
  const filled = easeOutCubic(compared);
  const faster = rangeProgress(p, 0.5, 0.8);
  return (
    <>
      <ChapterTitle progress={p} over="投入产出" title="省下来的每一分钱，都是利润" />
      {valueEquivalent && (
        <div className="mt-10 grid items-center gap-12 sm:grid-cols-[1fr_auto]">
          <div className="space-y-5" style={{ opacity: compared }}>
            <Bar
              label="传统人工"
              value={`${countUp(valueEquivalent.humanHours, compared)} 小时`}
              share={filled}
              colour={{ text: 'text-bad', fill: 'bg-bad' }}
            />
            <Bar
              label="Kiv AI 专家"
              value={`${countUp(valueEquivalent.kivMinutes, compared)} 分钟`}
              share={(filled * valueEquivalent.kivMinutes) / (valueEquivalent.humanHours * 60)}
              colour={{ text: 'text-good', fill: 'bg-good' }}
              minWidth={filled > 0 ? 24 : 0}
            />
          </div>
          <p className="text-center" style={{ opacity: faster, scale: growing(0.8, faster) }}>
            <span className="block text-wordmark font-strong text-accent">
              {valueEquivalent.acceleration}
            </span>
            <span className="mt-2 block text-muted">提速倍数</span>
          </p>
        </div>
      )}
      <ul className="mt-10 space-y-2 text-title" style={{ opacity: rangeProgress(p, 0.6, 0.85) }}>
        {profitMetrics.map((metric, i) => {
          // Each line starts 0.06 after the one before: the first runs from 0.6 to 0.75, the third
          // from 0.72 to 0.87.
          const shown = rangeProgress(p, 0.6 + 0.06 * i, 0.75 + 0.06 * i);
          return (
            <li key={metric} style={slidingIn(shown, 20, easeOutCubic(shown))}>
              <span className="text-good">✓</span> {metric}
            </li>
          );
        })}
      </ul>
    </>
  );
}
