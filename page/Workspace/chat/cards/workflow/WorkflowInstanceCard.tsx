import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import type { AnswerWorkflowInstance } from '../../stores/records.ts';
import { instanceBadge, normalizeStepStatus } from './states.ts';
import { WorkflowTrack } from './WorkflowTrack.tsx';

/** A workflow that runs for the answer, as far as it was when the answer came. */
export function WorkflowInstanceCard({ instance }: { instance: AnswerWorkflowInstance }) {
  const steps = (instance.steps ?? []).map(({ id, name, status }) => ({
    id,
    name,
    state: normalizeStepStatus(status),
  }));
  if (steps.length === 0) return null;
  const completed = steps.filter(({ state }) => state === 'completed').length;
  const running = steps.find(({ state }) => state === 'running');
  const { text, hue } = instanceBadge(instance.status);
  return (
    <Card>
      <h3 className="mb-2 flex items-center gap-2">
        <Emoji>⚡</Emoji>
        <span className="truncate">{instance.workflow_name}</span>
        <span className="ml-auto text-caption text-muted tabular-nums">
          {completed}/{steps.length}
        </span>
        <Badge tone={hue}>{text}</Badge>
      </h3>
      <WorkflowTrack steps={steps} />
      <div className="mt-2 flex flex-wrap justify-between gap-x-4 text-caption text-faint">
        {running && (
          <Status tone="info" live>
            正在执行: {running.name}
          </Status>
        )}
        <span className="wrap-anywhere">{instance.instance_id}</span>
      </div>
    </Card>
  );
}
