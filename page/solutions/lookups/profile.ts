/*
 * Works out the orchestration settings of a solution from three sources in a fixed order of
 * precedence. What the solution sets itself wins; calculatorFirst, humanApproval and badges
 * otherwise follow from its tools, steps, rules and agents; the remaining settings fall back to
 * the shared defaults. Nothing is stored, so the result follows the solution passed in at each
 * call.
 */
import type { OrchestrationProfile, SolutionDefinition } from '../records.ts';

/**
 * As fallbacks, only modelStrategy, qaLoop, auditTrace and humanApproval are read from here;
 * calculatorFirst and badges are derived for each solution. The humanApproval array is handed out
 * itself, not as a copy, so a caller that changed it would change the default for later calls.
 */
export const DEFAULT_ORCHESTRATION_PROFILE: OrchestrationProfile = {
  modelStrategy: 'cost_first_with_quality_gate',
  qaLoop: 'final_deliverables',
  calculatorFirst: true,
  auditTrace: 'required',
  humanApproval: ['合同签署', '付款/开票确认', '高风险合规结论'],
  badges: ['多 Agent 编排', '便宜模型草稿', '强模型复核', '规则计算优先', '审计轨迹'],
};

/** How a solution's experts work together: its own settings, else what its tools and workflows imply. */
export function resolveOrchestrationProfile(solution: SolutionDefinition): OrchestrationProfile {
  // A solution without settings gets an empty object, so each lookup below gives undefined and
  // falls through to the next source.
  const own = solution.orchestrationProfile ?? {};
  const standard = DEFAULT_ORCHESTRATION_PROFILE;
  // Either sign is enough: a document-ai tool with a localScript counts just as a calculator
  // without one does.
  const calculates = solution.tools.some((tool) => tool.type === 'calculator' || tool.localScript);
  // The presence of a mode on one step is enough, whatever its value. This is the step's own mode,
  // not the workflow's, so "sequential" or "parallel" on a workflow has no effect.
  const asksPeople = solution.workflows.some(({ steps }) => steps.some((step) => step.mode));
  // A missing list and an empty one both mean no rules.
  const hasRules = Boolean(solution.safetyRules?.length);
  // Counts distinct ids, so two legal agents and one finance agent give 2.
  const kinds = new Set(solution.agents.map((agent) => agent.id)).size;
  // Uses ?? so that an explicit false or an empty list from the solution is kept. Lists are
  // replaced as a whole, never merged. The derived badges look at the tools themselves, so setting
  // only calculatorFirst to false doesn't remove the "规则计算优先" badge; that takes own badges.
  return {
    modelStrategy: own.modelStrategy ?? standard.modelStrategy,
    qaLoop: own.qaLoop ?? standard.qaLoop,
    calculatorFirst: own.calculatorFirst ?? calculates,
    auditTrace: own.auditTrace ?? standard.auditTrace,
    humanApproval:
      own.humanApproval ??
      (asksPeople ? standard.humanApproval : ['最终交付确认', '外部系统写入', '高风险合规结论']),
    badges: own.badges ?? [
      kinds > 1 ? `${kinds} Agent 协作` : '单 Agent 专家组',
      calculates ? '规则计算优先' : '模型路由',
      hasRules ? '合规护栏' : 'QA Loop',
      '审计轨迹',
    ],
  };
}
