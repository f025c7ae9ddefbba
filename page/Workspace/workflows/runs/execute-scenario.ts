/*
 * Carries out a scenario as a run with a single step. It records the start of run and step, waits
 * for runScenario, puts the outcome into the run's state, and then closes the step before the run
 * in the trace.
 */
import { expertName } from '#page/solutions/lookups/agent-names.ts';
import type { Scenario } from '#page/solutions/records.ts';
import { runScenario } from './service/run-scenario.ts';
import type { ActiveRun } from './state.ts';

export async function executeScenario(run: ActiveRun, scenario: Scenario): Promise<void> {
  const { solution, signal, update, recordTraceEvent } = run;
  const { id: scenarioId, label: name } = scenario;
  const agentId = scenario.expert ?? scenario.workflowId;
  // "finance.tax_consultant" becomes the two arguments of expertName, 'finance' and
  // 'tax_consultant'. Without an expert, the solution's name is the detail.
  const expert = scenario.expert?.split('.') as [string, string] | undefined;
  const ofRun = { scenarioId, agentId, metadata: { solutionId: solution.id } };
  // A scenario has no steps of its own, so its id also serves as the step's id.
  const ofStep = { scenarioId, agentId, stepId: scenarioId };

  recordTraceEvent({
    type: 'run.started',
    label: `启动场景：${name}`,
    detail: expert ? expertName(...expert) : solution.name,
    ...ofRun,
  });
  recordTraceEvent({
    type: 'step.started',
    label: `执行场景：${name}`,
    detail: '场景将按预设路由调用 Expert 或专用 API',
    ...ofStep,
  });
  const { answer, error, fromOwnEndpoint } = await runScenario(solution.id, scenario, run.query, {
    signal,
    clientRunId: run.runId,
  });

  update(() => ({ scenarioAnswer: answer, fromOwnEndpoint, error }));
  // Read after the reply has come, and put on the run's closing event, not the step's.
  const durationMs = run.elapsedMs();
  // An answer outweighs an error: with both, the trace says completed.
  if (answer) {
    const label = `场景完成：${name}`;
    recordTraceEvent({
      type: 'step.completed',
      label,
      detail: `输出 ${answer.length} 字符`,
      ...ofStep,
    });
    recordTraceEvent({ type: 'run.completed', label, detail: '已生成结果', durationMs, ...ofRun });
  } else if (error) {
    const label = `场景失败：${name}`;
    recordTraceEvent({ type: 'step.failed', label, detail: error.text, ...ofStep });
    recordTraceEvent({ type: 'run.failed', label, detail: error.text, durationMs, ...ofRun });
  }
}
