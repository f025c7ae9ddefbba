import type { CornerState } from '#page/ui/data/CornerDot.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import { useShallow } from 'zustand/react/shallow';
import { isDone, isDraft } from './records.ts';
import type { RunState } from './state.ts';
import { runnerOf, useRunners } from './store.ts';

interface RunStatus {
  name: string;
  text: string;
  tone: Tone;
  live: boolean;
}

/** How a run stands, in a few words. */
export function statusOfRun({ choice, view, ...run }: RunState): RunStatus {
  const name = choice.workflow?.name ?? choice.scenario?.label ?? '';
  if (view === 'running') {
    const done = Object.values(run.stepStatuses).filter((status) => isDone({ status })).length;
    const steps = choice.workflow && ` ${done}/${choice.workflow.steps.length}`;
    return { name, text: `执行中${steps ?? ''}`, tone: 'info', live: true };
  }
  if (isDraft(run.runResult)) return { name, text: '待人工确认', tone: 'warn', live: false };
  if (run.runResult?.success || run.scenarioAnswer)
    return { name, text: '已完成', tone: 'good', live: false };
  return run.runResult?.mergedAnswer
    ? { name, text: '部分完成', tone: 'warn', live: false }
    : { name, text: '执行失败', tone: 'bad', live: false };
}

/** For whoever is elsewhere: what goes on in the solution's runner, or has ended there unseen. */
export const useRunNews = (solutionId: string): CornerState | undefined =>
  useRunners(
    useShallow((runners) => {
      const { run } = runnerOf(runners, solutionId);
      if (!run || run.seen) return undefined;
      const { name, text, tone, live } = statusOfRun(run);
      return { text: `${name}：${text}`, tone, live };
    }),
  );
