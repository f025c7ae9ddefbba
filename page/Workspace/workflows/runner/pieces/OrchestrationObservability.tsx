/*
 * Draws a card that tells how a choice is routed, which model strategy and checks apply, and how
 * far the steps have come. Choice and solution yield the agents, the profile yields the tile
 * texts, and step results, when given, turn the plan text into a progress count. A workflow's
 * strategy badges and the recent events follow below. Nothing is stored here; each render derives
 * it all from the props.
 */
import type { LucideIcon } from 'lucide-react';
import { agentFields } from '#page/solutions/lookups/agent-names.ts';
import type { OrchestrationProfile, SolutionDefinition } from '#page/solutions/records.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { shownStatus, type StepStatus, type WorkflowStepResult } from '../../runs/records.ts';
import type { Choice } from '../../runs/state.ts';
import type { RunTraceEvent } from '../../runs/trace.ts';
import { BadgeList } from './badges.tsx';
import { RecentEvents } from './RecentEvents.tsx';
import { STRATEGY_BADGES, workflowBadges } from './strategy.ts';

/**
 * Read by plain index with the profile's modelStrategy, so each value of that field needs an entry
 * here.
 */
const MODEL_STRATEGIES = {
  quality_first: '强模型优先，关键结论复核',
  latency_first: '低延迟优先，必要时升级模型',
  cost_first_with_quality_gate: '便宜模型草稿，质量门后升级',
};

const QUALITY_GATES = {
  off: '按需人工复核',
  high_risk_steps: '高风险步骤进入 Evaluator',
  final_deliverables: '最终交付物进入 Evaluator',
};

interface ObservabilityProps {
  solution: SolutionDefinition;
  choice: Choice;
  profile: OrchestrationProfile;
  /** Of a run. */
  steps?: WorkflowStepResult[] | undefined;
  runId?: string;
  events?: RunTraceEvent[];
}

/**
 * A workflow gives the agent of each step that has one, repeats included. A scenario gives the
 * part of its expert before the first dot, so 'a.b' yields ['a'], and without an expert the ids of
 * all the solution's agents.
 */
function agentsOf({ workflow, scenario }: Choice, solution: SolutionDefinition): string[] {
  if (workflow) return workflow.steps.flatMap(({ agent }) => agent ?? []);
  return scenario.expert?.split('.', 1) ?? solution.agents.map(({ id }) => id);
}

/**
 * Without results it tells the plan: the number of steps, or dynamic routing when that is 0. With
 * results it counts by shown status. A count of 0 is falsy and drops out, but the done part is a
 * string and stays: 3 steps with 2 done and 1 running give '2/3 完成 · 1 执行中'.
 */
function statusText(planned: number, steps: WorkflowStepResult[] | undefined): string {
  if (!steps) return planned ? `${planned} 个计划步骤` : '按场景动态路由';
  const count = (status: StepStatus) => steps.filter((step) => shownStatus(step) === status).length;
  const [running, waiting, failed] = [count('running'), count('waiting'), count('error')];
  return [
    `${count('done')}/${planned} 完成`,
    running && `${running} 执行中`,
    waiting && `${waiting} 需人工确认`,
    failed && `${failed} 异常`,
  ]
    .filter(Boolean)
    .join(' · ');
}

/** How the work is routed and checked: as a plan, and with its events once it runs. */
export function OrchestrationObservability(props: ObservabilityProps) {
  const { solution, choice, profile, steps, runId, events = [] } = props;
  const { workflow } = choice;
  const { audit, qa, calculator, approval } = STRATEGY_BADGES;
  const agents = agentFields(agentsOf(choice, solution));
  // A scenario counts as one step. The event list below also sizes its room by this number.
  const planned = workflow ? workflow.steps.length : 1;
  const badges = workflow ? workflowBadges(workflow, profile) : [];
  // The label is the React key of its tile, so no two may be the same.
  const tiles: [LucideIcon, label: string, value: string][] = [
    [qa.icon, 'Agent 路由', agents || '按输入动态选择'],
    [calculator.icon, '成本/模型策略', MODEL_STRATEGIES[profile.modelStrategy]],
    [approval.icon, '质量门', QUALITY_GATES[profile.qaLoop]],
    [
      audit.icon,
      '审计轨迹',
      profile.auditTrace === 'required' ? '记录证据链、路由和确认点' : '建议记录关键证据',
    ],
  ];
  return (
    <Card>
      <div className="space-y-3">
        <div className="flex items-start justify-between gap-3">
          <div className="min-w-0">
            <h2 className="flex items-center gap-1.5 font-strong">
              <audit.icon aria-hidden className="text-muted" />
              编排可观测
            </h2>
            <p className="text-caption text-faint">
              {runId ? `本地运行轨迹 ${runId}` : '由哪些专家来做、怎样复核'}
            </p>
          </div>
          <Badge>{statusText(planned, steps)}</Badge>
        </div>
        <dl className="grid grid-cols-[repeat(auto-fit,minmax(10rem,1fr))] gap-3 text-caption">
          {tiles.map(([Icon, label, value]) => (
            <div key={label}>
              <dt className="flex items-center gap-1 text-muted">
                <Icon aria-hidden className="size-3.5" />
                {label}
              </dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        {badges.length > 0 && (
          <div className="flex flex-wrap items-center gap-x-3">
            <h3 className="text-caption text-muted">步骤策略</h3>
            <BadgeList badges={badges} />
          </div>
        )}
        <RecentEvents events={events} steps={planned} />
      </div>
    </Card>
  );
}
