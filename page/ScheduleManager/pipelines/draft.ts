import { EXPERT_CATALOG, expertName } from '#page/solutions/lookups/agent-names.ts';
import type { AgentPipelineStep, PipelineRequest } from '../client/records.ts';

export const expertOptions = Object.entries(EXPERT_CATALOG).flatMap(([agent, experts]) =>
  experts.map((expert) => ({ value: `${agent}/${expert}`, label: expertName(agent, expert) })),
);

export const failurePolicies = [
  { value: 'abort', label: '失败终止' },
  { value: 'skip', label: '跳过继续' },
  { value: 'retry', label: '自动重试' },
];

export const failurePolicy = (policy: string): string =>
  failurePolicies.find(({ value }) => value === policy)?.label ?? policy;

/** What a choice of the expert holds. */
export const expertOf = (step: Pick<AgentPipelineStep, 'agent_name' | 'expert_id'>): string =>
  `${step.agent_name}/${step.expert_id}`;

/** `key` tells the rows apart while they are moved; it is never sent. */
export type PipelineStepDraft = AgentPipelineStep & { key: number };

export const EMPTY_PIPELINE = { name: '', description: '', steps: [] as PipelineStepDraft[] };
type PipelineDraft = typeof EMPTY_PIPELINE;

export const withNewStep = (steps: PipelineStepDraft[]): PipelineStepDraft[] => [
  ...steps,
  {
    key: Math.max(0, ...steps.map(({ key }) => key)) + 1,
    agent_name: 'finance',
    expert_id: 'tax_consultant',
    prompt: '',
    inject_prev_result: steps.length > 0,
    failure_policy: 'abort',
  },
];

export function withStepMoved(
  steps: PipelineStepDraft[],
  from: number,
  to: number,
): PipelineStepDraft[] {
  const step = steps[from];
  return step ? steps.toSpliced(from, 1).toSpliced(to, 0, step) : steps;
}

export const toPipelineRequest = ({
  name,
  description,
  steps,
}: PipelineDraft): PipelineRequest => ({
  name: name.trim(),
  description: description.trim(),
  steps: steps.map(({ key: _key, ...step }, index) => ({ order: index + 1, ...step })),
});
