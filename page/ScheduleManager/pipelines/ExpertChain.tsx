import { expertName } from '#page/solutions/lookups/agent-names.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import type { AgentPipelineStep } from '../client/records.ts';

export function ExpertChain({ lead, steps }: { lead?: string; steps: AgentPipelineStep[] }) {
  return (
    <div className="flex flex-wrap items-center gap-1 text-caption text-muted">
      {lead}
      {steps.map((step, index) => (
        <span key={index} className="inline-flex max-w-full items-center gap-1">
          {index > 0 && '→'}
          <Badge>{expertName(step.agent_name, step.expert_id)}</Badge>
        </span>
      ))}
    </div>
  );
}
