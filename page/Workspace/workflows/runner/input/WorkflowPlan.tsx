/*
 * Lays out what a workflow promises and how it gets there: deliverable and success criteria as
 * tiles, then the mode badge and the numbered chain of steps. The profile is only passed on to the
 * chain, which needs it for the step badges.
 */
import type { OrchestrationProfile, WorkflowDefinition } from '#page/solutions/records.ts';
import { LabelValueTile } from '#page/ui/data/Facts.tsx';
import { WorkflowModeBadge } from '../pieces/badges.tsx';
import { StepChain } from '../pieces/StepChain.tsx';

interface WorkflowPlanProps {
  workflow: WorkflowDefinition;
  profile: OrchestrationProfile;
}

/** What a workflow will deliver, by which steps, and what they are worth. */
export function WorkflowPlan({ workflow, profile }: WorkflowPlanProps) {
  const { deliverable, successCriteria = [] } = workflow;
  // With no criteria this is an empty string and so falsy: the tile is left out, and without a
  // deliverable the whole list goes.
  const criteria = successCriteria.map((criterion) => `✓ ${criterion}`).join('\n');
  return (
    <div className="space-y-4">
      {(deliverable || criteria) && (
        <dl className="grid grid-cols-2 gap-4">
          {deliverable && <LabelValueTile label="交付物" value={deliverable} />}
          {criteria && <LabelValueTile label="成功标准" value={criteria} />}
        </dl>
      )}
      <div className="grid gap-2">
        <WorkflowModeBadge mode={workflow.mode} />
        <StepChain workflow={workflow} profile={profile} numbered />
      </div>
    </div>
  );
}
