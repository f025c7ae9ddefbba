/*
 * Shows a workflow run step by step and, once there is one, its merged report. The steps come from
 * the definition and results are matched to them by index, so the list is complete from the start
 * and fills in as the run goes on. Between list and report stand up to two warnings: why the run
 * fell short, and that its result is still a draft.
 */
import type { OrchestrationProfile, WorkflowDefinition } from '#page/solutions/records.ts';
import { CopyButton } from '#page/ui/actions/CopyButton.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { isConnectionTrouble } from '../../runs/errors.ts';
import { reportOf } from '../../runs/report.ts';
import {
  isDraft,
  isHandedOver,
  outcomeOf,
  stepKey,
  stoppedForPerson,
  waitsForPerson,
  type WorkflowRunResult,
} from '../../runs/records.ts';
import { MarkdownResult } from '../pieces/MarkdownResult.tsx';
import { stepStrategyBadges } from '../pieces/strategy.ts';
import type { RunState } from '../../runs/state.ts';
import { WorkflowStepCard } from './WorkflowStepCard.tsx';

/**
 * Picks one explanation by weight: a stop for a person, then the first error that is no connection
 * trouble, then connection trouble with the hint to run again, and last the run's own error or a
 * general text. It is asked only for results that are neither a success nor failed as a whole.
 */
function shortfallOf(result: WorkflowRunResult): string {
  if (waitsForPerson(result)) {
    const check = result.mergedAnswer ? '此前各步的结果已汇总在下方，请核对确认。' : '';
    // Pending steps mean that another run has something left to do; without them the hint to run
    // again is dropped.
    const goesOn = result.steps.some(({ status }) => status === 'pending');
    const next = goesOn ? '确认后可点击「再次执行」，继续执行其余步骤。' : '';
    return `流程已停在需人工确认的步骤。${check}${next}`;
  }
  const failed = result.steps.filter(({ status }) => status === 'error');
  // A step that stopped for a person is not counted as an error here, and one without an error
  // adds nothing to the list.
  const errors = failed.flatMap((step) => (stoppedForPerson(step) ? [] : (step.error ?? [])));
  const reason = errors.find((error) => !isConnectionTrouble(error));
  // The sentence brings its own full stop, so one at the end of the error text is cut to avoid
  // two.
  if (reason)
    return `部分步骤未完成：${reason.text.replace(/。$/, '')}。已完成步骤的内容已汇总在下方。`;
  return errors.length > 0
    ? '部分步骤因网络不稳定或超时未完成。已完成步骤的内容已汇总在下方，可点击「再次执行」重试。'
    : (result.error?.text ?? '工作流未全部完成');
}

interface WorkflowProgressProps {
  workflow: WorkflowDefinition;
  profile: OrchestrationProfile;
  run: RunState;
}

/** The steps of a run and, in the end, its report. */
export function WorkflowProgress({ workflow, profile, run }: WorkflowProgressProps) {
  const { runResult: result, steps } = run;
  return (
    <>
      <Card flush>
        <ol aria-label="步骤" className="divide-y divide-line">
          {workflow.steps.map((step, index) => {
            // The key also serves as step id in the pending placeholder, used while the run has no
            // result at this index.
            const key = stepKey(step, index);
            return (
              <WorkflowStepCard
                key={key}
                index={index}
                step={step}
                result={steps[index] ?? { stepId: key, status: 'pending' }}
                policyBadges={stepStrategyBadges(step, workflow, profile, index)}
              />
            );
          })}
        </ol>
      </Card>
      {result && !result.success && outcomeOf(result) !== 'failed' && (
        <Notice tone="warn">{shortfallOf(result)}</Notice>
      )}
      {isDraft(result) && (
        <Notice tone="warn">
          {isHandedOver(steps)
            ? '流程中有须由人确认的步骤，已转入「审批」。审批结果不在这里显示；获批之前，下方的结果只是草稿。'
            : '流程中有须由人确认的步骤，请核对确认。确认之前，下方的结果只是草稿。'}
        </Notice>
      )}
      {result?.mergedAnswer && (
        <Section
          title="综合报告"
          aside={<CopyButton label="复制报告" markdown text={reportOf(run)?.text ?? ''} />}
        >
          <Card>
            <MarkdownResult content={result.mergedAnswer} label="报告正文" height="max-h-[50vh]" />
          </Card>
        </Section>
      )}
    </>
  );
}
