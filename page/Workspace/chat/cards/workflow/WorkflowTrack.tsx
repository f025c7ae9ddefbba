/*
 * Draws steps as a row of numbered or signed nodes joined by lines. Both the card of a running
 * workflow and that of a suggestion use it, so it takes states that are already normalized. A node
 * depends on its own step and place, a line on the states of the two steps beside it.
 */
import { Fragment } from 'react';
import { cx } from '#page/ui/look/cx.ts';
import { trackSegmentState, type SegmentState, type StepState } from './states.ts';

interface TrackStep {
  id: string;
  name: string;
  state: StepState;
}

/**
 * A pending step has no sign and shows its number, counted from 1.
 */
const STEP_NODE_STATES: Record<StepState, { look: string; sign?: string }> = {
  completed: { look: 'bg-good text-window', sign: '✓' },
  running: { look: 'animate-live bg-info text-window', sign: '◉' },
  failed: { look: 'bg-bad text-window', sign: '✗' },
  pending: { look: 'bg-hover text-muted' },
};

const segments: Record<SegmentState, string> = {
  done: 'bg-good',
  active: 'bg-info',
  pending: 'bg-edge',
};

interface StepNodeProps {
  step: TrackStep;
  /** From 0. */
  position: number;
  /**
   * The number of all steps, by which a node knows that it is the last.
   */
  count: number;
}

function WorkflowStepNode({ step, position, count }: StepNodeProps) {
  const { name, state } = step;
  // Marks the start once the first step has left pending, even if it failed.
  const begun = position === 0 && state !== 'pending';
  // Needs the last step itself to be completed. A workflow of one completed step carries both
  // marks.
  const ended = position === count - 1 && state === 'completed';
  return (
    <li
      title={name}
      aria-current={state === 'running' ? 'step' : undefined}
      className="flex w-18 shrink-0 flex-col items-center text-caption"
    >
      <span className="h-4 text-muted">
        {begun && '起'}
        {ended && '✓'}
      </span>
      <span
        className={`grid size-6 place-items-center rounded-full tabular-nums ${STEP_NODE_STATES[state].look}`}
      >
        {STEP_NODE_STATES[state].sign ?? position + 1}
      </span>
      <span
        className={cx(
          'mt-1 w-full truncate text-center',
          state === 'running' ? 'font-strong' : 'text-muted',
        )}
      >
        {name}
      </span>
    </li>
  );
}

/**
 * Hidden from screen readers, for which the list would otherwise hold items without content.
 */
const WorkflowStepConnector = ({ left, right }: { left: TrackStep; right: TrackStep }) => (
  <li
    aria-hidden
    className={`-mx-5 mt-7 h-0.5 min-w-8 flex-1 ${segments[trackSegmentState(left.state, right.state)]}`}
  />
);

/** The steps of a workflow from left to right. A long one moves sideways. */
export function WorkflowTrack({ steps }: { steps: TrackStep[] }) {
  return (
    <ol aria-label="工作流步骤" className="flex scroll-row">
      {steps.map((step, index) => {
        // Undefined for the first step, which therefore has no line before it.
        const before = steps[index - 1];
        // `||` and not `??` in the key: a started instance gives steps without an id an empty
        // string, and several of those would share one key.
        return (
          <Fragment key={step.id || index}>
            {before && <WorkflowStepConnector left={before} right={step} />}
            <WorkflowStepNode step={step} position={index} count={steps.length} />
          </Fragment>
        );
      })}
    </ol>
  );
}
