/*
 * Renders one step of a run as a list item: a coloured edge, a status icon and a disclosure that
 * opens on the answer or the error. The status shown decides nearly everything: it picks the icon,
 * colours and word from the table, says whether the card can be opened, and swaps the duration for
 * a word while a person is awaited. The component holds no state of its own.
 */
import { Check, Clock, LoaderCircle, UserCheck, X } from 'lucide-react';
import { expertName } from '#page/solutions/lookups/agent-names.ts';
import type { WorkflowStep } from '#page/solutions/records.ts';
import { formatFixed } from '#page/ui/format/index.ts';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { HANDED_OVER_TEXT, NEEDS_PERSON_TEXT } from '../../runs/errors.ts';
import {
  isDone,
  isHandedOver,
  shownStatus,
  stoppedForPerson,
  type WorkflowStepResult,
} from '../../runs/records.ts';
import { BadgeList, ProfitImpactBadge } from '../pieces/badges.tsx';
import { MarkdownResult } from '../pieces/MarkdownResult.tsx';
import type { StrategyBadge } from '../pieces/strategy.ts';
import { RunError } from './RunError.tsx';

/**
 * Has an entry for each StepStatus, so the lookup below can't miss; a new status needs its row
 * here. The transparent edge of a pending step keeps the border's width, so the text doesn't shift
 * when the step starts.
 */
const STEP_STATUS_ICONS = {
  pending: { word: '未开始', icon: Clock, mark: 'text-faint', frame: 'border-l-transparent' },
  running: {
    word: '执行中',
    icon: LoaderCircle,
    mark: 'animate-spin text-accent',
    frame: 'border-l-accent',
  },
  done: { word: '已完成', icon: Check, mark: 'text-good', frame: 'border-l-good' },
  error: { word: '失败', icon: X, mark: 'text-bad', frame: 'border-l-bad' },
  waiting: { word: NEEDS_PERSON_TEXT, icon: UserCheck, mark: 'text-warn', frame: 'border-l-warn' },
};

interface WorkflowStepCardProps {
  /**
   * Counts from 0; the title adds 1, so index 0 reads "第 1 步".
   */
  index: number;
  step: WorkflowStep;
  result: WorkflowStepResult;
  policyBadges: StrategyBadge[];
}

export function WorkflowStepCard(props: WorkflowStepCardProps) {
  const { index, step, result, policyBadges } = props;
  const { answer, error, durationMs } = result;
  // A step with status 'error' whose error is of kind 'person' becomes 'waiting' here. It gets the
  // warning colours, and RunError is left out for it.
  const status = shownStatus(result);
  const waiting = status === 'waiting';
  // Renamed with a capital because JSX takes a lower-case tag for an HTML element.
  const { icon: Icon, mark, frame, ...look } = STEP_STATUS_ICONS[status];
  // isHandedOver is also true for a step that isn't waiting, hence the check before it. A waiting
  // step without an error reads HANDED_OVER_TEXT; one that stopped the run keeps
  // NEEDS_PERSON_TEXT.
  const word = waiting && isHandedOver([result]) ? HANDED_OVER_TEXT : look.word;
  // Covers done, waiting and error. A running step stays closed, so its partial answer isn't
  // shown.
  const finished = isDone({ status }) || status === 'error';
  return (
    <li className={`border-l-2 ${frame}`}>
      <Disclosure
        disabled={!finished}
        mark={<Icon role="img" aria-label={word} className={mark} />}
        title={`第 ${index + 1} 步 · ${step.label}`}
        note={
          <span className="mt-0.5 flex flex-wrap items-center gap-x-3">
            {step.agent && expertName(step.agent, step.expert)}
            <BadgeList badges={policyBadges} />
            <ProfitImpactBadge impact={step.profitImpact} />
          </span>
        }
        aside={
          <span className="shrink-0 text-caption text-muted tabular-nums">
            {waiting ? word : durationMs !== undefined && `${formatFixed(durationMs / 1000, 1)}秒`}
          </span>
        }
      >
        <div className="space-y-2 pl-7">
          {finished && answer && (
            <MarkdownResult content={answer} label={step.label} height="max-h-48" />
          )}
          {stoppedForPerson(result) && (
            <p className="text-muted">这一步须由人确认，专家不会代为作答。</p>
          )}
          {error && !waiting && <RunError error={error} />}
        </div>
      </Disclosure>
    </li>
  );
}
