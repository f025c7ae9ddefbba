import { askBackEnd } from '#page/service/bridge.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { ConversationStore } from '../../chat/stores/conversation-store.ts';
import { reportOf } from './report.ts';
import type { RunState } from './state.ts';

export const nameOf = ({ choice: { workflow, scenario } }: RunState): string =>
  workflow ? workflow.name : scenario.label;

/** The run is a conversation like any other: the request as its question, the report as the answer. */
export function keepInHistory(solution: SolutionDefinition, run: RunState): void {
  const report = reportOf(run);
  if (!report) return;
  const { workflow, scenario } = run.choice;
  const kind = workflow ? workflow.steps.find(({ agent }) => agent)?.agent : scenario.expert;
  const agent = solution.agents.find(({ id }) => id === kind?.split('.', 1)[0]);
  const [name, query] = [nameOf(run), run.query.trim()];
  ConversationStore.getState().keepExchange({
    id: `conv-${run.firstRunId}`,
    solutionId: solution.id,
    agentRole: (agent ?? solution.agents[0])?.role,
    title: `${report.mark ? `（${report.mark}）` : ''}${[query, name].filter(Boolean).join(' · ')}`,
    question: query || name,
    answer: report.text,
  });
}

/** Books the time that the run may have saved: once with all that continued it, and by the steps that it did. */
export function recordEfficiency(solution: SolutionDefinition, run: RunState): void {
  const { steps, scenarioAnswer } = run;
  const { workflow } = run.choice;
  // What a person has yet to confirm isn't done, and what one did saved no time.
  const done = steps.filter(
    ({ status }, index) => status === 'done' && workflow?.steps[index]?.agent,
  ).length;
  const share = workflow ? done / steps.length : scenarioAnswer ? 1 : 0;
  if (!share) return;
  void askBackEnd(({ miner }) =>
    miner.recordEfficiency({
      solutionId: solution.id,
      taskName: nameOf(run),
      runId: run.firstRunId,
      share,
      assistedMs: run.earlierMs + Date.now() - run.runStartMs,
      manualMs: null,
      timestamp: new Date().toISOString(),
    }),
  );
}
