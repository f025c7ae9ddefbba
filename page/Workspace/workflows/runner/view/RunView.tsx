/*
 * Shows one run from start to end: a header with timer and outcome, the routing card, the steps or
 * the answer, an error with advice, and the ways on. Status and trace events are derived from the
 * run on each render, so the view keeps no state of its own. It writes to the run store in two
 * places: to cancel a run while it works, and to mark a finished one as seen.
 */
import { useEffect } from 'react';
import { resolveOrchestrationProfile } from '#page/solutions/lookups/profile.ts';
import type { Scenario, SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { formatFixed } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';
import { WorkflowModeBadge } from '../pieces/badges.tsx';
import { ChoiceHeader } from '../pieces/ChoiceHeader.tsx';
import { ElapsedTimer } from '../pieces/ElapsedTimer.tsx';
import { MarkdownResult } from '../pieces/MarkdownResult.tsx';
import { OrchestrationObservability } from '../pieces/OrchestrationObservability.tsx';
import { nextPillar } from '../pillars.ts';
import type { RunState } from '../../runs/state.ts';
import { statusOfRun } from '../../runs/status.ts';
import { cancelRun, changeRun } from '../../runs/store.ts';
import { traceEventsOfRun } from '../../runs/trace.ts';
import { FollowUps } from './FollowUps.tsx';
import { RunError } from './RunError.tsx';
import { WorkflowProgress } from './WorkflowProgress.tsx';

interface RunViewProps {
  solution: SolutionDefinition;
  run: RunState;
  onBack: () => void;
  /** Back to the request. */
  onRunAgain: () => void;
  /** On to the next question about the same subject. */
  onNext: (scenario: Scenario) => void;
}

/** A run while it works, and what came of it. */
export function RunView({ onBack, onRunAgain, ...props }: RunViewProps) {
  const { solution, run } = props;
  const { choice, cancel, view, seen } = run;
  // A scenario passes no steps to the routing card, so that card keeps its plan text even after
  // the run.
  const { workflow, scenario } = choice;
  const { runId, runResult: result, scenarioAnswer, error } = run;
  const status = statusOfRun(run);
  const profile = resolveOrchestrationProfile(solution);
  // Set only if this scenario was answered and another follows. The run-again button is then
  // plain, which leaves the primary look to the next question in FollowUps.
  const leadsOn = scenario && scenarioAnswer && nextPillar(solution, scenario);
  // Marks a finished run as seen once it is on screen. This has to be an effect, since a store
  // must not be written during render, and the check on seen keeps it from writing again after its
  // own change. The cancel value is not called here, only handed to changeRun with the solution
  // id.
  useEffect(() => {
    if (view === 'done' && !seen) changeRun(solution.id, cancel, () => ({ seen: true }));
  }, [view, seen, cancel, solution.id]);
  // The status element stays mounted while it is empty, so that screen readers announce the badge
  // when it arrives; empty:absolute takes it out of the flex row until then.
  return (
    <>
      <ChoiceHeader
        choice={choice}
        back={{ label: '← 返回', onClick: onBack }}
        mark={workflow && <WorkflowModeBadge mode={workflow.mode} />}
      >
        <div className="flex h-8 items-center gap-3">
          {view === 'running' && (
            <>
              {workflow ? <Badge tone="info">执行中</Badge> : <Spinner label="执行中" />}
              <ElapsedTimer startMs={run.runStartMs} />
              <Button onClick={() => cancelRun(solution.id)}>取消</Button>
            </>
          )}
          <span role="status" className="flex empty:absolute">
            {result && (
              <Badge tone={status.tone}>
                {status.text} · {formatFixed(result.totalDurationMs / 1000, 1)}秒
              </Badge>
            )}
          </span>
        </div>
      </ChoiceHeader>
      <OrchestrationObservability
        solution={solution}
        choice={choice}
        profile={profile}
        steps={workflow && run.steps}
        runId={runId}
        events={traceEventsOfRun(run.events, runId)}
      />
      {workflow && <WorkflowProgress workflow={workflow} profile={profile} run={run} />}
      {scenario && scenarioAnswer && (
        <Card>
          <MarkdownResult content={scenarioAnswer} label={scenario.label} height="max-h-[60vh]" />
          {run.fromOwnEndpoint && (
            <p className="mt-3 text-caption text-faint">数据来源：规则引擎 + 知识库</p>
          )}
        </Card>
      )}
      {error && <RunError error={error} advises />}
      {view === 'done' && (
        <>
          <FollowUps {...props} />
          <div className="flex gap-2">
            <Button onClick={onBack}>返回列表</Button>
            <Button look={leadsOn ? 'plain' : 'primary'} onClick={onRunAgain}>
              再次执行
            </Button>
          </div>
        </>
      )}
    </>
  );
}
