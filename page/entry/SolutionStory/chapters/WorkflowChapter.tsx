/*
 * Draws a title and a row of scenarios along a horizontal line that fills as `progress` grows.
 * Each stop gets its own share of that progress, from 0 to 1, and takes its size, colour and text
 * opacity from it alone, so scrolling back undoes them.
 */
import { TrendingUp } from 'lucide-react';
import type { Scenario, SolutionDefinition } from '#page/solutions/records.ts';
import { cx } from '#page/ui/look/cx.ts';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { growing, rangeProgress, rising } from '../timeline.ts';
import { ChapterTitle } from './ChapterTitle.tsx';

const AT_MOST = 4;

/**
 * `there` drives the stop in steps: the circle grows from the start, takes the accent past 0.3,
 * and the text beneath begins to appear at 0.4.
 */
function Stop({ scenario, there }: { scenario: Scenario; there: number }) {
  const { icon, label, expectedOutcome, profitImpact } = scenario;
  return (
    <li className="min-w-0 flex-1">
      <span
        className={cx(
          'relative grid size-12 place-items-center rounded-full border bg-window text-figure transition',
          there > 0.3 ? 'border-accent inset-shadow-[0_0_0_3rem_var(--selected)]' : 'border-edge',
        )}
        style={{ scale: growing(0.85, there) }}
      >
        <Emoji>{icon}</Emoji>
      </span>
      <p className="mt-3 font-strong">{label}</p>
      <div
        className="mt-1 space-y-1 text-caption text-muted"
        style={rising(rangeProgress(there, 0.4, 1), 8)}
      >
        <p>{expectedOutcome}</p>
        {profitImpact && (
          <p className="flex gap-1 text-good">
            <TrendingUp aria-hidden className="size-3.5" />
            {profitImpact.amount}
          </p>
        )}
      </div>
    </li>
  );
}

interface WorkflowChapterProps extends Pick<SolutionDefinition, 'scenarios'> {
  progress: number;
}

export function WorkflowChapter({ progress: p, scenarios = [] }: WorkflowChapterProps) {
  const stops = scenarios.slice(0, AT_MOST);
  return (
    <>
      <ChapterTitle progress={p} over="典型业务场景" title="AI 直接替你干活，交付结果" />
      <div className="relative mt-12">
        <div className="absolute inset-x-0 top-6 h-px bg-edge">
          <div
            className="h-full bg-accent"
            style={{ width: `${rangeProgress(p, 0.2, 0.85) * 100}%` }}
          />
        </div>
        <ol className="flex min-h-12 gap-6">
          {stops.map((scenario, j) => {
            // Starts are spread evenly from 0.2: four stops begin at 0.2, 0.325, 0.45 and 0.575,
            // and the last is complete at 0.725, before the line is full at 0.85. Without
            // scenarios the callback doesn't run, so nothing is divided by zero.
            const start = 0.2 + (0.5 * j) / stops.length;
            return (
              <Stop
                key={scenario.id}
                scenario={scenario}
                there={rangeProgress(p, start, start + 0.15)}
              />
            );
          })}
        </ol>
      </div>
    </>
  );
}
