import type { ProfitDimension, SlashCommand, WorkflowDefinition, WorkflowStep } from './records.ts';

// The entries differ in form here and there; every reader sees them through these.

export const commandText = (command: SlashCommand): string => command.cmd ?? command.command ?? '';

export const stepId = (step: WorkflowStep, position: number): string =>
  step.id ?? `step_${position}`;

export const workflowMode = (workflow: WorkflowDefinition) => workflow.mode ?? 'sequential';

export const isDoneByPerson = (step: WorkflowStep): boolean => !step.agent;

export const needsApproval = (step: WorkflowStep): boolean => step.mode !== undefined;

const PROFIT_LABELS: Partial<Record<string, string>> = {
  cost_saving: '降本',
  loss_avoidance: '避损',
} satisfies Partial<Record<ProfitDimension, string>>;

/** The service may name a dimension of its own: it counts as more revenue. */
export const profitLabel = (dimension: string): string => PROFIT_LABELS[dimension] ?? '增收';
