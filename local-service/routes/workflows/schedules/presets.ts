/**
 * Ready-made settings for tasks and pipelines, which the routes list and copy into new records by
 * id. Weekdays count from Monday as 0.
 */
export const taskPresets = [
  {
    id: 'daily-brief',
    name: '每日业务简报',
    description: '汇总昨日进展，列出今天要处理的事项',
    frequency: 'daily',
  },
  {
    id: 'weekly-receivables',
    name: '应收账款周报',
    description: '核对回款，提醒逾期客户',
    frequency: 'weekly',
    weekdays: [0],
  },
  {
    id: 'monthly-compliance',
    name: '月度合规自查',
    description: '检查申报、合同与证照的到期日',
    frequency: 'monthly',
    monthdays: [1, 15],
  },
] as const;

/**
 * 'legal/contract_reviewer' becomes agent_name 'legal' and expert_id 'contract_reviewer'. The
 * first step has no earlier result to take in, so inject_prev_result is false at index 0. As the
 * experts are object keys, one chain can name each of them only once, and their written order is
 * the order of the steps.
 */
const step = (expert: string, prompt: string, index: number) => {
  const [agent_name, expert_id] = expert.split('/');
  return { agent_name, expert_id, prompt, inject_prev_result: index > 0, failure_policy: 'abort' };
};

/** Steps from "agent/expert" → prompt. */
export const chain = (prompts: Record<string, string>) =>
  Object.entries(prompts).map(([expert, prompt], index) => step(expert, prompt, index));

export const pipelinePresets = [
  {
    id: 'contract-tax',
    name: '合同审查与涉税分析',
    description: '先审条款，再测算税负',
    steps: chain({
      'legal/contract_reviewer': '审查本周新签合同，列出付款与违约条款的风险。',
      'finance/tax_consultant': '根据审查意见，测算增值税与印花税。',
    }),
  },
  {
    id: 'headcount',
    name: '用工成本评估',
    description: '从用工方案到成本与法律风险',
    steps: chain({
      'hr/hr_consultant': '拟定下季度用工方案。',
      'finance/finance_accountant': '测算方案的薪酬与社保成本。',
      'legal/dynamic_civil_lawyer': '指出方案中的劳动争议风险。',
    }),
  },
] as const;
