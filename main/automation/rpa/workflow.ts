/*
 * Runs an automation workflow step by step and reports how far it got. A call passes the rate
 * limit, then the shape check, then the user's consent, and only after that do steps run. Attempts
 * follow one another until one finishes, the user cancels, the retries run out or the stop signal
 * is set. All attempts share one deadline, but each starts again from the first step with an empty
 * result list.
 */
import * as z from 'zod/mini';
import type { RpaActionResult, RpaWorkflowResult } from '#bridge/automation/rpa.ts';
import { attempt } from '../../platform/register.ts';
import { checked } from '../../support/values/checked.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { pause } from '../../support/timers.ts';
import { mainPage } from '../../support/page-link.ts';
import { executeRpaAction } from './actions.ts';
import { askAboutStep, CANCELLED, mayRun } from './questions.ts';
import { stopping } from './state.ts';
import { givesInput } from './zones.ts';

const BETWEEN_ATTEMPTS_MS = 2000;
/**
 * Stands in for an answer when steps aren't confirmed: no dialog took the focus, so the window in
 * front counts as restored.
 */
const UNASKED = { choice: 'run', frontRestored: true } as const;

/**
 * The retry loop ends when its counter equals retryCount, so the count must be whole and not
 * negative: 1.5 or -1 would never be met.
 */
const workflowShape = z.object({
  name: z.string(),
  description: z.string(),
  // A step's own parameters are checked when its turn comes.
  steps: z.array(
    z.looseObject({
      type: z.string(),
      target: z.nullish(z.string()),
      text: z.nullish(z.string()),
      interval: z.nullish(z.number()),
    }),
  ),
  confirmEachStep: z.boolean(),
  timeoutSeconds: z.number(),
  retryCount: z.int().check(z.gte(0)),
});

type Workflow = z.infer<typeof workflowShape>;

/** One attempt, from the first step up to the first that fails. Each step adds one result. */
async function runSteps(workflow: Workflow, deadline: number, results: RpaActionResult[]) {
  const total = workflow.steps.length;
  for (const [at, step] of workflow.steps.entries()) {
    const action = step.type;
    if (Date.now() > deadline) {
      results.push({ success: false, action, error: '工作流超时' });
      return 'failed';
    }
    const { choice, frontRestored } = workflow.confirmEachStep
      ? await askAboutStep(step, at + 1, total)
      : UNASKED;
    // Kept apart from 'failed' because a cancelled run must not be tried again.
    if (choice === 'cancel') {
      results.push({ success: false, action, error: CANCELLED });
      return 'cancelled';
    }
    // Without the former window in front, keys or clicks could land elsewhere. Steps that give no
    // input, and skipped ones, don't need it.
    if (choice === 'run' && !frontRestored && givesInput(action)) {
      results.push({ success: false, action, error: '无法回到确认前的窗口，已停止操作' });
      return 'failed';
    }
    if (choice === 'skip') {
      // A skipped step counts as a success, and so towards completedSteps.
      results.push({ success: true, action, error: '已跳过' });
      continue;
    }
    const result = await executeRpaAction(step);
    results.push(result);
    if (!result.success) return 'failed';
    mainPage.send('rpa:stepCompleted', { step: at + 1, total, result });
    if (step.interval) await pause(step.interval, stopping.signal);
  }
  return 'done';
}

async function executeRpaWorkflow(given: unknown): Promise<RpaWorkflowResult> {
  const started = Date.now();
  let totalSteps = 0;
  let results: RpaActionResult[] = [];
  const outcome = await attempt(async () => {
    const workflow = checked(workflowShape, given, '工作流');
    // Set before the question, so that a refused workflow still reports its number of steps.
    totalSteps = workflow.steps.length;
    if (!(await mayRun(workflow, totalSteps))) throw new Error(CANCELLED);
    const deadline = started + workflow.timeoutSeconds * 1000;
    for (let retries = 0; ; retries += 1) {
      results = [];
      const end = await runSteps(workflow, deadline, results);
      if (end === 'done') return { success: true };
      // With retryCount 2 the counter takes 0, 1 and 2: three attempts at most. The failing step
      // pushed its result last, so the error is read from the end.
      if (end === 'cancelled' || retries === workflow.retryCount || stopping.signal.aborted) {
        return { success: false, error: results.at(-1)?.error };
      }
      mainPage.send('rpa:retrying', { attempt: retries + 1, maxRetries: workflow.retryCount });
      await pause(BETWEEN_ATTEMPTS_MS, stopping.signal);
    }
  });
  const completedSteps = results.filter(({ success }) => success).length;
  return { ...outcome, completedSteps, totalSteps, results, durationMs: Date.now() - started };
}

export async function executeWithinLimit(workflow: unknown): Promise<RpaWorkflowResult> {
  if (ipcRateLimit('rpa:workflow', 3)) return executeRpaWorkflow(workflow);
  const nothing = { completedSteps: 0, totalSteps: 0, results: [], durationMs: 0 };
  return { success: false, error: '工作流频率超限', ...nothing };
}
