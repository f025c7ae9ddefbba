/*
 * Draws the workflow instance kept with an answer and leads on to the dashboard. Step states are
 * first brought to the words the track knows, and the count, the running step and the track all
 * use that one list. The button looks up the engine when it is pressed, then hands it to the
 * navigation store together with the instance id.
 */
import { useSolutionStore } from '#page/session/solution-store.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { instanceStatusStyle } from '#page/Workspace/workflows/engine/display.ts';
import { engineOf } from '#page/Workspace/workflows/engine/request.ts';
import type { AnswerWorkflowInstance } from '../../stores/records.ts';
import { normalizeStepStatus } from './states.ts';
import { WorkflowTrack } from './WorkflowTrack.tsx';

/**
 * Compared with the instance's status as it came. With any other status the card adds that it
 * shows the state at the time of the answer.
 */
const ENDED = new Set(['completed', 'failed', 'cancelled']);

interface WorkflowInstanceCardProps {
  instance: AnswerWorkflowInstance;
  /** The role of the agent who started it; absent when the user did. */
  startedBy: string | undefined;
}

/** Each kind of agent has an engine; what the user starts runs in that of the first. */
function openOnDashboard(instanceId: string, startedBy: string | undefined): void {
  const solution = useSolutionStore.getState().currentSolution();
  // With no solution there is no engine to look in, so the press does nothing.
  if (!solution) return;
  const agent = solution.agents.find(({ role }) => role === startedBy);
  // Reached when nobody is named as starter, and also when no agent of the current solution has
  // that role.
  const engine = agent?.id ?? engineOf(solution);
  WorkspaceNavStore.getState().navigateToInstance({ engine, instanceId });
}

/** A workflow that runs for the answer, as far as it was when the answer came; from then on the dashboard tells. */
export function WorkflowInstanceCard({ instance, startedBy }: WorkflowInstanceCardProps) {
  // Normalized once, so that `done` from the service counts as completed in the number as well as
  // in the track.
  const steps = (instance.steps ?? []).map(({ id, name, status }) => ({
    id,
    name,
    state: normalizeStepStatus(status),
  }));
  // Without steps there is nothing to track; the message then shows no card for its workflow.
  if (steps.length === 0) return null;
  const completed = steps.filter(({ state }) => state === 'completed').length;
  // Only the first is named if several run at once.
  const running = steps.find(({ state }) => state === 'running');
  const { label, tone } = instanceStatusStyle(instance.status);
  return (
    <Card>
      <h3 className="mb-2 flex items-center gap-2">
        <Emoji>⚡</Emoji>
        <span className="truncate">{instance.workflow_name}</span>
        <span className="ml-auto text-caption text-muted tabular-nums">
          {completed}/{steps.length}
        </span>
        <Badge tone={tone}>{label}</Badge>
      </h3>
      <WorkflowTrack steps={steps} />
      <div className="mt-2 flex flex-wrap items-center gap-x-4 text-caption text-faint">
        {running && (
          <Status tone="info" live>
            正在执行: {running.name}
          </Status>
        )}
        <span className="min-w-0 flex-1 wrap-anywhere">{instance.instance_id}</span>
        {!ENDED.has(instance.status) && <span>以上为回答时的状态</span>}
        {instance.instance_id && (
          <Button size="small" onClick={() => openOnDashboard(instance.instance_id, startedBy)}>
            查看进度与审批
          </Button>
        )}
      </div>
    </Card>
  );
}
