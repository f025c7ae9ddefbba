/*
 * Shows one workflow that runs across agents, with a button that starts it. A successful start
 * hands the engine's answer to onStarted and has the dashboard reloaded, while the button stays
 * busy for as long as the start is pending.
 */
import { Globe } from 'lucide-react';
import { useKeptMutation } from '#page/session/kept.ts';
import { agentField } from '#page/solutions/lookups/agent-names.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { executeCrossAgentWorkflow } from '../../engine/client.ts';
import type { CrossAgentWorkflow } from '../../engine/records.ts';
import { ACTING_USER, keyOf } from '../api.ts';
import type { OnStarted } from '../instances/use-instance-selection.ts';
import { Row } from '../layout.tsx';

interface CrossAgentRowProps {
  agentName: string;
  workflow: CrossAgentWorkflow;
  onStarted: OnStarted;
}

export function CrossAgentRow({ agentName, workflow, onStarted }: CrossAgentRowProps) {
  const { id, solution_id, name, description, mode, steps } = workflow;
  // Named by solution and workflow, so that rows do not share one start. The key to reload names
  // no agent, and as a prefix it fits the dashboard of whichever engine is cached.
  const start = useKeptMutation(`cross-agent/${solution_id}/${id}`, {
    mutationFn: () => executeCrossAgentWorkflow(agentName, solution_id, id, ACTING_USER),
    onSuccess: onStarted,
    reloads: [keyOf('dashboard')],
  });
  // An agent may take several steps but gets one badge, in order of first appearance: steps by a,
  // b, a give a, b.
  const agents = [...new Set(steps.map(({ agent }) => agent))];
  // Without a description the note is made up from the mode and the number of steps; a mode other
  // than parallel reads as a pipeline.
  return (
    <Row
      mark={<Globe aria-hidden />}
      title={name}
      tags={agents.map((agent) => (
        <Badge key={agent}>{agentField(agent)}</Badge>
      ))}
      note={description || `${mode === 'parallel' ? '并行合并' : '流水线'} · ${steps.length} 步`}
    >
      <Button size="small" busy={start.isPending} onClick={() => start.mutate()}>
        {start.isPending ? '启动中…' : '启动'}
      </Button>
    </Row>
  );
}
