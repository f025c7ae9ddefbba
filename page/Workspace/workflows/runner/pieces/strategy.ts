import { Calculator, ScrollText, ShieldCheck, UserCheck, type LucideIcon } from 'lucide-react';
import type {
  OrchestrationProfile,
  WorkflowDefinition,
  WorkflowStep,
} from '#page/solutions/records.ts';
import type { Hue } from '#page/ui/look/tone.ts';

/** How a step is safeguarded. */
export interface StrategyBadge {
  key: 'calculator' | 'qa' | 'approval' | 'audit';
  label: string;
  icon: LucideIcon;
  tone: Hue;
}

export const STRATEGY_BADGES: Record<StrategyBadge['key'], StrategyBadge> = {
  calculator: { key: 'calculator', label: '计算优先', icon: Calculator, tone: 'info' },
  qa: { key: 'qa', label: 'QA Loop', icon: ShieldCheck, tone: 'violet' },
  approval: { key: 'approval', label: '人工确认', icon: UserCheck, tone: 'warn' },
  audit: { key: 'audit', label: '审计留痕', icon: ScrollText, tone: 'good' },
};

const CALCULATION =
  /计算|核算|测算|税|金额|工资|社保|赔偿|补偿|估值|比率|评分|score|ratio|valuation/i;
const CONFIRMATION = /确认|审核|审批|签署|签发|提交|发布|执行|调仓|开票/;

const wordsOf = ({ label, goal, description }: WorkflowStep): string =>
  [label, goal, description].filter(Boolean).join(' ');

const needsCalculator = (step: WorkflowStep): boolean =>
  CALCULATION.test(`${wordsOf(step)} ${step.expert ?? ''}`);

function needsHumanApproval(step: WorkflowStep, profile: OrchestrationProfile): boolean {
  const words = wordsOf(step);
  return (
    Boolean(step.mode) ||
    CONFIRMATION.test(words) ||
    profile.humanApproval.some((phrase) => words.includes(phrase))
  );
}

export function stepStrategyBadges(
  step: WorkflowStep,
  workflow: WorkflowDefinition,
  profile: OrchestrationProfile,
  index: number,
): StrategyBadge[] {
  const { calculator, qa, approval, audit } = STRATEGY_BADGES;
  const everyStep = profile.qaLoop === 'high_risk_steps';
  const hasCriteria = Boolean(step.successCriteria?.length || workflow.successCriteria?.length);
  const reviewed = everyStep || hasCriteria || index === workflow.steps.length - 1;
  return [
    profile.calculatorFirst && needsCalculator(step) && calculator,
    profile.qaLoop !== 'off' && reviewed && (everyStep ? { ...qa, label: '风险复核' } : qa),
    needsHumanApproval(step, profile) && approval,
    profile.auditTrace === 'required' && audit,
  ].filter((badge) => badge !== false);
}

/** Those of all its steps, each once, where it first occurs. */
export function workflowBadges(
  workflow: WorkflowDefinition,
  profile: OrchestrationProfile,
): StrategyBadge[] {
  const all = workflow.steps.flatMap((step, index) =>
    stepStrategyBadges(step, workflow, profile, index),
  );
  return [...new Map(all.map((badge) => [badge.key, badge])).values()];
}
