/*
 * Checks which badges each step of a small workflow gets, and in which order, under three profiles
 * laid over the default one. Each row holds the changed profile fields and one string of labels
 * per step.
 */
import { expect, test } from 'vitest';
import { DEFAULT_ORCHESTRATION_PROFILE } from '#page/solutions/lookups/profile.ts';
import type { OrchestrationProfile, WorkflowDefinition } from '#page/solutions/records.ts';
import { stepStrategyBadges } from './strategy.ts';

/**
 * The goal of the first step holds Score, the second has the mode hitl, and the third gets its QA
 * badge by being last, as no criteria are set. Its label speaks of review and publishing, yet no
 * row expects an approval badge for it.
 */
const workflow: WorkflowDefinition = {
  id: 'w',
  name: '流程',
  description: '',
  steps: [
    { label: '初评', goal: '算出 Score', agent: 'finance', expert: 'finance_accountant' },
    { label: '过目', mode: 'hitl' },
    { label: '审核后提交发布', agent: 'legal', expert: 'civil_lawyer' },
  ],
};

test.each<[Partial<OrchestrationProfile>, string[]]>([
  [{}, ['计算优先 审计留痕', '人工确认 审计留痕', 'QA Loop 审计留痕']],
  [
    { qaLoop: 'high_risk_steps', calculatorFirst: false },
    ['风险复核 审计留痕', '风险复核 人工确认 审计留痕', '风险复核 审计留痕'],
  ],
  [
    { qaLoop: 'off', humanApproval: ['发布'] },
    ['计算优先 审计留痕', '人工确认 审计留痕', '审计留痕'],
  ],
])('the badges of each step with %j', (own, expected) => {
  const profile = { ...DEFAULT_ORCHESTRATION_PROFILE, ...own };
  const badges = workflow.steps.map((step, index) =>
    stepStrategyBadges(step, workflow, profile, index),
  );
  expect(badges.map((list) => list.map(({ label }) => label).join(' '))).toEqual(expected);
});
