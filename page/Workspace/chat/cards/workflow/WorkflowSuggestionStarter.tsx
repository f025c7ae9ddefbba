/*
 * Starts the workflow an answer suggests and writes the result into that answer's message. A press
 * goes through `start` to the mutation, which sends the request; success updates the message
 * store, failure shows a toast and leaves the suggestion in place to try again. The suggestion is
 * kept in two forms: parsed for display and defaults, and as given for the steps that are sent.
 */
import { useKeptMutation } from '#page/session/kept.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { failureText, isUncertain } from '#page/service/errors.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { engineOf } from '#page/Workspace/workflows/engine/request.ts';
import {
  createAndStartWorkflowInstance,
  type CreatedInstance,
} from '#page/Workspace/workflows/engine/start-instance.ts';
import { ChatMessageStore } from '../../stores/message-store.ts';
import type { AnswerWorkflowInstance, WorkflowSuggestion } from '../../stores/records.ts';
import { workflowSuggestion } from '../../stores/schemas.ts';
import { WorkflowSuggestionCard } from './WorkflowSuggestionCard.tsx';

/** The steps as they came: one may wait for an approval, and say so in a member that we don't know. */
const requestFor = (suggestion: WorkflowSuggestion, steps: unknown) => ({
  workflow_type: suggestion.suggested_task_type,
  workflow_name: suggestion.workflow_name,
  user_id: 'current_user',
  steps,
  description: suggestion.workflow_description,
  input_params: { from_chat: true },
});

/** What the engine leaves out is as it was suggested. */
function startedInstance(
  instance: CreatedInstance,
  { workflow_name, steps: suggested = [] }: WorkflowSuggestion,
): AnswerWorkflowInstance {
  // Only a missing list is replaced; an empty one from the engine stays empty. Either may name its
  // steps with `step_id` and `step_name` or with `id` and `name`, and the first pair wins below.
  const steps: NonNullable<CreatedInstance['steps']> = instance.steps ?? suggested;
  return {
    instance_id: instance.instance_id,
    workflow_name: instance.workflow_name ?? workflow_name,
    status: instance.status ?? 'running',
    progress_percent: instance.progress_percent ?? 0,
    total_steps: instance.total_steps ?? steps.length,
    steps: steps.map((step) => ({
      id: step.step_id ?? step.id ?? '',
      name: step.step_name ?? step.name ?? '',
      status: step.status ?? 'pending',
    })),
  };
}

interface WorkflowSuggestionStarterProps {
  /** As it came with the answer. */
  given: Record<string, unknown>;
  /**
   * Must be the id in the message store, since the started instance is written there.
   */
  messageId: string;
}

/** Turns the suggestion of an answer into a running workflow, which then stands in its place. */
export function WorkflowSuggestionStarter(props: WorkflowSuggestionStarterProps) {
  const { given, messageId } = props;
  const suggestion = workflowSuggestion(given);
  // The message id is part of the key, so that the starts of two answers are kept apart.
  const { mutate, isPending } = useKeptMutation(`suggestions/${messageId}`, {
    // The solution is an argument, fixed at the moment of the press, so the request goes to the
    // engine of the solution that was current then.
    mutationFn: (solution: SolutionDefinition) =>
      createAndStartWorkflowInstance(engineOf(solution), requestFor(suggestion, given['steps'])),
    onSuccess: (instance) => {
      const workflowInstance = startedInstance(instance, suggestion);
      // The instance card draws nothing for an empty list, so a toast has to tell of the success
      // instead.
      ChatMessageStore.getState().updateMessage(messageId, { workflowInstance });
      // Without steps it has no card.
      if (!workflowInstance.steps?.length)
        addToast(`工作流「${workflowInstance.workflow_name}」已启动`, 'success');
    },
    onError: (error) => {
      // After an uncertain failure, such as a 504, the workflow may exist already. The user is
      // told to check first, as a second start could create another.
      const outcome = isUncertain(error) ? '可能已启动，请先核对' : '启动失败';
      addToast(`工作流${outcome}：${failureText(error)}`, 'error');
    },
  });
  const start = () => {
    const solution = useSolutionStore.getState().currentSolution();
    // A second press while the first is on its way is ignored, which keeps one suggestion from
    // starting twice.
    if (solution && !isPending) mutate(solution);
  };
  return <WorkflowSuggestionCard suggestion={suggestion} starting={isPending} onStart={start} />;
}
