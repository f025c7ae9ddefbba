/*
 * Checks how a solution's orchestration profile is derived, from a minimal solution up to one with
 * its own settings. The fixtures build on each other: busy spreads bare and replaces the parts
 * that should change the result, and the last case adds explicit settings to busy. The expected
 * badges and approvals are spelled out where they differ from the defaults.
 */
import { expect, test } from 'vitest';
import { makeAgent } from '../../service/agents.ts';
import { step } from '../build.ts';
import { DEFAULT_ORCHESTRATION_PROFILE, resolveOrchestrationProfile } from './profile.ts';
import type { SolutionDefinition } from '../records.ts';

/**
 * Two of the three agents share the id "legal", so the profile must count two kinds of agent, not
 * three. The texts are empty because the profile doesn't read them.
 */
const bare: SolutionDefinition = {
  id: 'bare',
  name: '',
  icon: '',
  color: '',
  tagline: '',
  description: '',
  entrepreneurPurpose: '',
  profitMetrics: [],
  agents: [
    makeAgent('legal', 8003, '合同专家', ''),
    makeAgent('legal', 8003, '诉讼专家', ''),
    makeAgent('finance', 8002, '财务专家', ''),
  ],
  tools: [],
  slashCommands: [],
  workflows: [],
};

// Covers the negative branch of each derived setting, with safetyRules missing altogether rather
// than empty.
test('a solution without tools, workflows and rules', () => {
  // toEqual compares the whole profile, so this also proves that modelStrategy, qaLoop and
  // auditTrace come from the defaults. The spread supplies them, and the lines after it replace
  // what is derived.
  expect(resolveOrchestrationProfile(bare)).toEqual({
    ...DEFAULT_ORCHESTRATION_PROFILE,
    calculatorFirst: false,
    humanApproval: ['最终交付确认', '外部系统写入', '高风险合规结论'],
    badges: ['2 Agent 协作', '模型路由', 'QA Loop', '审计轨迹'],
  });
});

// Covers the positive branches first, then the precedence of explicit settings over them.
test('what the tools, steps and rules imply, unless the solution says otherwise', () => {
  // The tool is a document-ai tool, not a calculator, so only its localScript can make
  // calculatorFirst true. The single step's mode brings in the standard approvals, the one rule
  // brings in the "合规护栏" badge, and the single agent selects the badge for one kind.
  const busy: SolutionDefinition = {
    ...bare,
    agents: [makeAgent('legal', 8003, '合同专家', '')],
    tools: [
      {
        id: 'fee',
        type: 'document-ai',
        name: '',
        icon: '',
        agent: 'legal',
        apiPath: '/api/legal/fee',
        localScript: 'calc_litigation_fee',
        fields: [],
      },
    ],
    workflows: [
      {
        id: 'sign',
        name: '',
        description: '',
        steps: [step('sign', 'legal.civil_lawyer', '签发', { mode: 'human_in_loop' })],
      },
    ],
    safetyRules: [{ id: 'sealed', label: '用印' }],
  };
  // toMatchObject ignores keys that aren't listed, but the arrays must still match in full,
  // including their length and order.
  expect(resolveOrchestrationProfile(busy)).toMatchObject({
    calculatorFirst: true,
    humanApproval: DEFAULT_ORCHESTRATION_PROFILE.humanApproval,
    badges: ['单 Agent 专家组', '规则计算优先', '合规护栏', '审计轨迹'],
  });
  // calculatorFirst is false on purpose: busy implies true, so a fallback with || instead of ??
  // would lose the setting and fail here. Without "as const", 'off' would widen to string.
  const own = { calculatorFirst: false, qaLoop: 'off' as const, badges: ['自定'] };
  // The badges must come back as exactly this one entry, which shows that own badges replace the
  // derived ones and aren't added to them.
  expect(resolveOrchestrationProfile({ ...busy, orchestrationProfile: own })).toMatchObject(own);
});
