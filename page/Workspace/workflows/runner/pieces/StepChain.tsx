/*
 * Lays out a workflow's steps in a three-column grid: label, strategy badges and profit impact.
 * Each step is a Fragment, so its three cells are direct children of the grid and the columns line
 * up across the rows. The badges come from the strategy rules, cut to the first one or two, so the
 * order those rules return decides what is seen.
 */
import { Fragment } from 'react';
import type { OrchestrationProfile, WorkflowDefinition } from '#page/solutions/records.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { stepKey } from '../../runs/records.ts';
import { BadgeList, ProfitImpactBadge, WORKFLOW_MODES } from './badges.tsx';
import { stepStrategyBadges } from './strategy.ts';

interface StepChainProps {
  workflow: WorkflowDefinition;
  profile: OrchestrationProfile;
  /** Before a start: each step with its number and two badges. Else with one. */
  numbered?: boolean;
}

/** A workflow's steps, a line each, with what they earn. */
export function StepChain({ workflow, profile, numbered = false }: StepChainProps) {
  // If the lookup finds nothing, no icon is drawn between the steps; there is no fallback as in
  // WorkflowModeBadge. The last step gets no icon in any case, since nothing follows it.
  const mode = lookUp(WORKFLOW_MODES, workflow.mode);
  return (
    <span className="grid grid-cols-[minmax(min(12rem,35%),auto)_minmax(4.5rem,auto)_minmax(30%,1fr)] items-center gap-x-4 gap-y-1">
      {workflow.steps.map((step, index) => (
        <Fragment key={stepKey(step, index)}>
          <span className="flex items-center gap-1.5">
            {numbered && (
              <span className="grid size-5 shrink-0 place-items-center rounded-full border border-edge text-caption text-muted tabular-nums">
                {index + 1}
              </span>
            )}
            {step.label}
            {mode && index < workflow.steps.length - 1 && (
              <mode.icon aria-hidden className="size-3 shrink-0 text-faint" />
            )}
          </span>
          <span className="flex flex-wrap gap-x-3">
            <BadgeList
              badges={stepStrategyBadges(step, workflow, profile, index)}
              limit={numbered ? 2 : 1}
            />
          </span>
          <span className="flex">
            <ProfitImpactBadge impact={step.profitImpact} />
          </span>
        </Fragment>
      ))}
    </span>
  );
}
