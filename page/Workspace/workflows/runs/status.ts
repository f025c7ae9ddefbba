/*
 * Puts a run's state into a name, a short text and a tone, and offers the same as a corner mark to
 * other parts of the page. `statusOfRun` counts steps while the run is under way and goes by its
 * outcome afterwards. `useRunNews` picks the solution's run from the store and passes it through
 * `statusOfRun`, unless it has been seen.
 */
import type { CornerState } from '#page/ui/data/CornerDot.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import { useShallow } from 'zustand/react/shallow';
import { HANDED_OVER_TEXT } from './errors.ts';
import { isDone, isDraft, isHandedOver } from './records.ts';
import { outcomeOfRun, type RunState } from './state.ts';
import { runnerOf, useRunners } from './store.ts';

interface RunStatus {
  name: string;
  text: string;
  tone: Tone;
  live: boolean;
}

const OUTCOMES = {
  done: { text: '已完成', tone: 'good' },
  waiting: { text: '待人工确认', tone: 'warn' },
  partial: { text: '部分完成', tone: 'warn' },
  failed: { text: '执行失败', tone: 'bad' },
} as const;

/** How a run stands, in a few words. */
export function statusOfRun(run: RunState): RunStatus {
  const { choice, view } = run;
  const name = choice.workflow?.name ?? choice.scenario?.label ?? '';
  if (view === 'running') {
    const done = run.steps.filter(isDone).length;
    // Two finished steps of five give " 2/5". A scenario has no workflow, so its text carries no
    // count.
    const steps = choice.workflow && ` ${done}/${choice.workflow.steps.length}`;
    return { name, text: `执行中${steps ?? ''}`, tone: 'info', live: true };
  }
  const handedOver = isDraft(run.runResult) &&
    isHandedOver(run.steps) && { text: HANDED_OVER_TEXT };
  // Spread after the outcome, so a handed-over draft changes the text but keeps the tone. When the
  // condition is false, the spread adds nothing.
  return { name, ...OUTCOMES[outcomeOfRun(run)], ...handedOver, live: false };
}

/** For whoever is elsewhere: what goes on in the solution's runner, or has ended there unseen. */
export const useRunNews = (solutionId: string): CornerState | undefined =>
  useRunners(
    useShallow((runners) => {
      const { run } = runnerOf(runners, solutionId);
      if (!run || run.seen) return undefined;
      const { name, text, tone, live } = statusOfRun(run);
      // A new object each time; the shallow comparison around the selector keeps equal news from
      // drawing the component again.
      return { text: `${name}：${text}`, tone, live };
    }),
  );
