/*
 * Decides which safeguards a step shows: calculation first, review, approval by a person, audit
 * trail. Each depends on the profile, on the step or on both, and they come in a fixed order,
 * which matters to callers that show only the first few. The badges of a whole workflow come from
 * the same rules, run over its steps, with repeats dropped.
 */
import { Calculator, ScrollText, ShieldCheck, UserCheck, type LucideIcon } from 'lucide-react';
import type {
  OrchestrationProfile,
  WorkflowDefinition,
  WorkflowStep,
} from '#page/solutions/records.ts';
import type { Hue } from '#page/ui/look/tone.ts';
import { needsPerson } from '../../runs/records.ts';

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

/**
 * Must stay without the g flag: with it, test would carry lastIndex from one call to the next and
 * could miss a match.
 */
const CALCULATION =
  /计算|核算|测算|税|金额|工资|社保|赔偿|补偿|估值|比率|评分|score|ratio|valuation/i;

const needsCalculator = ({ label, goal, description, expert }: WorkflowStep): boolean =>
  CALCULATION.test([label, goal, description, expert].filter(Boolean).join(' '));

export function stepStrategyBadges(
  step: WorkflowStep,
  workflow: WorkflowDefinition,
  profile: OrchestrationProfile,
  index: number,
): StrategyBadge[] {
  const { calculator, qa, approval, audit } = STRATEGY_BADGES;
  const everyStep = profile.qaLoop === 'high_risk_steps';
  const hasCriteria = Boolean(step.successCriteria?.length || workflow.successCriteria?.length);
  // Under high_risk_steps each step is reviewed. Otherwise it takes criteria, where those of the
  // workflow count for all its steps, or being last: of 3 steps without criteria only index 2
  // qualifies.
  const reviewed = everyStep || hasCriteria || index === workflow.steps.length - 1;
  // The risk label goes on a copy, because the objects in STRATEGY_BADGES are shared. The key
  // stays qa, so workflowBadges still sees one kind.
  return [
    profile.calculatorFirst && needsCalculator(step) && calculator,
    profile.qaLoop !== 'off' && reviewed && (everyStep ? { ...qa, label: '风险复核' } : qa),
    needsPerson(step) && approval,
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
  // For a repeated key a Map keeps the first place but takes the later value. That changes nothing
  // here, as badges with the same key are alike under one profile.
  return [...new Map(all.map((badge) => [badge.key, badge])).values()];
}
