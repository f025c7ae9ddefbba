/*
 * Sums up in a row of chips how a solution's agents, model strategy, calculation, checks and
 * approvals are arranged. `planOf` turns the solution and its orchestration profile into icon,
 * label and detail; the component only lays these out. In a container narrower than 66rem the
 * details are hidden and remain reachable as `title`.
 */
import { Bot, Calculator, ShieldCheck, Split, UserCheck, type LucideIcon } from 'lucide-react';
import { agentFields } from '#page/solutions/lookups/agent-names.ts';
import { resolveOrchestrationProfile } from '#page/solutions/lookups/profile.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { ScrollRow } from '#page/ui/layout/ScrollRow.tsx';

/**
 * The label is also the React key of its chip, so labels must differ within a plan.
 */
type Chip = [icon: LucideIcon, label: string, detail: string];

function planOf(solution: SolutionDefinition): Chip[] {
  const profile = resolveOrchestrationProfile(solution);
  // Several agents may share an id. The chip counts distinct ones, so ids a, b, a give "2 Agent
  // 派工", while `agentFields` gets the list with its repeats.
  const kinds = solution.agents.map((agent) => agent.id);
  const strong = profile.modelStrategy === 'quality_first';
  // Only 'off' means checking on demand; any other value is shown as the QA loop. Likewise, any
  // `auditTrace` but 'required' reads as a recommendation.
  const checks = profile.qaLoop === 'off' ? '按需复核' : '交付物 QA Loop';
  const trace = profile.auditTrace === 'required' ? '强制留痕' : '建议留痕';
  return [
    [Bot, `${new Set(kinds).size} Agent 派工`, agentFields(kinds)],
    [Split, '模型策略', strong ? '质量优先 + 强模型复核' : '便宜模型草稿 + 质量门'],
    [Calculator, '计算优先', profile.calculatorFirst ? '金额/税费先走规则工具' : '按任务动态路由'],
    [ShieldCheck, 'QA + 审计', `${checks} · ${trace}`],
    [UserCheck, '人工确认', profile.humanApproval.slice(0, 2).join(' / ')],
  ];
}

/** How the solution's experts will go about the work, in one line. Where that is short, the details are tooltips. */
export function OrchestrationPlanStrip({ solution }: { solution: SolutionDefinition }) {
  return (
    <section
      aria-label="Kiv 编排计划"
      className="@container shrink-0 border-b border-line px-6 text-caption whitespace-nowrap text-faint"
    >
      <ScrollRow>
        <h2 className="text-muted">Kiv 编排计划</h2>
        {planOf(solution).map(([Icon, label, detail]) => (
          <div
            key={label}
            title={detail}
            className="ml-4 flex h-8 shrink-0 items-center gap-x-1.5 leading-8 @min-[66rem]:last:min-w-0 @min-[66rem]:last:shrink @min-[66rem]:last:flex-wrap @min-[66rem]:last:overflow-hidden"
          >
            <Icon aria-hidden className="size-3.5" />
            <span className="text-muted">{label}</span>
            {/* Without room for a few characters the last one wraps, out of sight. */}
            <span className="max-w-36 flex-1 basis-12 truncate @max-[66rem]:hidden">{detail}</span>
          </div>
        ))}
      </ScrollRow>
    </section>
  );
}
