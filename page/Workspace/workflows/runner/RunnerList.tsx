/*
 * Shows what a solution can run: its last run if there is one, its workflows, then its scenarios
 * in two groups. A click on a workflow or scenario hands it to the parent, while the card of the
 * last run switches the shared runner store to the run view by itself. A long list is rendered in
 * two passes, so the first paint may lack some workflows and the scenarios.
 */
import { RefreshCw } from 'lucide-react';
import { useDeferredValue } from 'react';
import { resolveOrchestrationProfile } from '#page/solutions/lookups/profile.ts';
import type { Scenario, SolutionDefinition, WorkflowDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { CardButton } from '#page/ui/actions/CardButton.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { toTab } from '../../shared/navigation/targets.ts';
import type { RunState } from '../runs/state.ts';
import { statusOfRun } from '../runs/status.ts';
import { changeRunner } from '../runs/store.ts';
import { BadgeList, WorkflowModeBadge } from './pieces/badges.tsx';
import { StepChain } from './pieces/StepChain.tsx';
import { workflowBadges } from './pieces/strategy.ts';
import { isPillar } from './pillars.ts';

/** More than a screen holds. The others follow the first paint, which would wait for them. */
const FIRST = 8;

/**
 * Without a lastRun its section is left out; the two callbacks only report the pick and change
 * nothing here.
 */
interface RunnerListProps {
  solution: SolutionDefinition;
  lastRun: RunState | undefined;
  onWorkflow: (workflow: WorkflowDefinition) => void;
  onScenario: (scenario: Scenario) => void;
}

/**
 * Name, icon and status come from the run's own choice, not from what is picked now. The click
 * passes only the view, so it shows the run without starting anything.
 */
function LastRun({ solutionId, run }: { solutionId: string; run: RunState }) {
  const { name, text, tone, live } = statusOfRun(run);
  // A choice holds either a workflow or a scenario, so one of the two has the icon.
  const { icon } = run.choice.workflow ?? run.choice.scenario;
  return (
    <Section title="最近一次执行">
      <CardButton
        label={name}
        icon={<NamedIcon name={icon} />}
        aside={
          <Status tone={tone} live={live}>
            {text}
          </Status>
        }
        onClick={() => changeRunner(solutionId, { view: 'run' })}
      >
        {run.query.trim() && <span className="truncate text-muted">{run.query}</span>}
      </CardButton>
    </Section>
  );
}

/** All that a solution can run. */
export function RunnerList({ solution, lastRun, onWorkflow, onScenario }: RunnerListProps) {
  // A solution may come without scenarios; the empty default keeps both filters working.
  const { workflows, scenarios = [] } = solution;
  const profile = resolveOrchestrationProfile(solution);
  // Both lists use the same test, so a scenario lands in exactly one of them. Filtering keeps the
  // solution's order, which the numbers and arrows on the pillar cards rely on.
  const pillars = scenarios.filter(isPillar);
  const others = scenarios.filter((scenario) => !isPillar(scenario));
  // False in the first render, then true in a later one of lower priority. With 12 workflows the
  // first paint has 8 cards and no scenarios, and the next has all 12 and the scenarios.
  const painted = useDeferredValue(true, false);
  // With 8 workflows or fewer nothing is held back, the scenarios included.
  const all = painted || workflows.length <= FIRST;

  // The empty state looks at the workflows alone, so a solution that has just scenarios shows it
  // above them.
  return (
    <>
      {lastRun && <LastRun solutionId={solution.id} run={lastRun} />}
      {workflows.length === 0 && (
        <EmptyState icon={RefreshCw} title="此方案暂未配置工作流" text="有工作要做时可以直接问专家">
          <Button onClick={toTab('chat')}>打开对话</Button>
        </EmptyState>
      )}
      {workflows.length > 0 && (
        <Section title="业务流程">
          <div className="space-y-2">
            {(all ? workflows : workflows.slice(0, FIRST)).map((workflow) => (
              <CardButton
                key={workflow.id}
                label={workflow.name}
                icon={<NamedIcon name={workflow.icon} />}
                aside={<WorkflowModeBadge mode={workflow.mode} />}
                onClick={() => onWorkflow(workflow)}
              >
                <span className="flex flex-wrap items-center gap-x-3">
                  <span className="mr-auto text-muted">{workflow.description}</span>
                  <span className="flex flex-wrap gap-x-3">
                    <BadgeList badges={workflowBadges(workflow, profile)} />
                  </span>
                </span>
                <span className="border-t border-line pt-2">
                  <StepChain workflow={workflow} profile={profile} />
                </span>
              </CardButton>
            ))}
          </div>
        </Section>
      )}
      {all && pillars.length > 0 && (
        <Section title="投资决策链 — 四步到买卖">
          <div className="space-y-2">
            <p className="text-muted">
              每一步先走规则引擎和数据，确保结论可追溯。按顺序执行效果最佳。
            </p>
            {pillars.map((scenario, index) => (
              <CardButton
                key={scenario.id}
                label={scenario.label}
                icon={
                  <>
                    <span className="grid size-5 place-items-center rounded-full bg-selected text-caption">
                      {index + 1}
                    </span>
                    <NamedIcon name={scenario.icon} />
                  </>
                }
                aside={index < pillars.length - 1 && <span className="text-faint">→</span>}
                onClick={() => onScenario(scenario)}
              >
                <span className="text-muted">{scenario.expectedOutcome}</span>
              </CardButton>
            ))}
          </div>
        </Section>
      )}
      {all && others.length > 0 && (
        <Section title="辅助工具">
          <div className="grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-2">
            {others.map((scenario) => (
              <CardButton
                key={scenario.id}
                label={scenario.label}
                icon={<NamedIcon name={scenario.icon} />}
                onClick={() => onScenario(scenario)}
              />
            ))}
          </div>
        </Section>
      )}
    </>
  );
}
