import type { OrchestrationProfile, WorkflowDefinition } from '#page/solutions/records.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { stepKey } from '../../runs/records.ts';
import { BadgeList, ProfitImpactBadge, WORKFLOW_MODES } from './badges.tsx';
import { stepStrategyBadges } from './strategy.ts';

interface StepChainProps {
  workflow: WorkflowDefinition;
  profile: OrchestrationProfile;
  /** Before a start: each step with its number and two badges. Else with one, and what it earns. */
  numbered?: boolean;
}

/** A workflow's steps one behind the other, for a row that wraps. */
export function StepChain({ workflow, profile, numbered = false }: StepChainProps) {
  const mode = lookUp(WORKFLOW_MODES, workflow.mode);
  return workflow.steps.map((step, index) => (
    <span key={stepKey(step, index)} className="flex max-w-full flex-wrap items-center gap-1.5">
      {numbered && (
        <span className="grid size-5 place-items-center rounded-full border border-edge text-caption text-muted tabular-nums">
          {index + 1}
        </span>
      )}
      {step.label}
      <BadgeList
        badges={stepStrategyBadges(step, workflow, profile, index)}
        limit={numbered ? 2 : 1}
      />
      {!numbered && <ProfitImpactBadge impact={step.profitImpact} />}
      {mode && index < workflow.steps.length - 1 && (
        <mode.icon aria-hidden className="ml-1 size-3.5 text-faint" />
      )}
    </span>
  ));
}
