import { useState } from 'react';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { failureText } from '#page/service/errors.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { engineOf } from '#page/Workspace/workflows/engine/request.ts';
import {
  createAndStartWorkflowInstance,
  type CreatedInstance,
} from '#page/Workspace/workflows/engine/start-instance.ts';
import { ChatMessageStore } from '../../stores/message-store.ts';
import type { AnswerWorkflowInstance, WorkflowSuggestion } from '../../stores/records.ts';
import { WorkflowSuggestionCard } from './WorkflowSuggestionCard.tsx';

const requestFor = (suggestion: WorkflowSuggestion) => ({
  workflow_type: suggestion.suggested_task_type,
  workflow_name: suggestion.workflow_name,
  user_id: 'current_user',
  steps: suggestion.steps,
  description: suggestion.workflow_description,
  input_params: { from_chat: true },
});

/** What the engine leaves out is as it was suggested. */
function startedInstance(
  instance: CreatedInstance,
  { workflow_name, steps = [] }: WorkflowSuggestion,
): AnswerWorkflowInstance {
  return {
    instance_id: instance.instance_id,
    workflow_name: instance.workflow_name ?? workflow_name,
    status: instance.status ?? 'running',
    progress_percent: instance.progress_percent ?? 0,
    total_steps: instance.total_steps ?? steps.length,
    steps: (instance.steps ?? steps).map((step: NonNullable<CreatedInstance['steps']>[number]) => ({
      id: step.step_id ?? step.id ?? '',
      name: step.step_name ?? step.name ?? '',
      status: step.status ?? 'pending',
    })),
  };
}

interface WorkflowSuggestionStarterProps {
  suggestion: WorkflowSuggestion;
  messageId: string;
}

/** Turns the suggestion of an answer into a running workflow, which then stands in its place. */
export function WorkflowSuggestionStarter(props: WorkflowSuggestionStarterProps) {
  const { suggestion, messageId } = props;
  const [starting, setStarting] = useState(false);
  const start = async () => {
    const solution = useSolutionStore.getState().currentSolution();
    if (starting || !solution) return;
    setStarting(true);
    try {
      const instance = await createAndStartWorkflowInstance(
        engineOf(solution),
        requestFor(suggestion),
      );
      const workflowInstance = startedInstance(instance, suggestion);
      ChatMessageStore.getState().updateMessage(messageId, { workflowInstance });
    } catch (error) {
      addToast(`工作流启动失败：${failureText(error)}`, 'error');
    }
    setStarting(false);
  };
  return (
    <WorkflowSuggestionCard
      suggestion={suggestion}
      starting={starting}
      onStart={() => void start()}
    />
  );
}
