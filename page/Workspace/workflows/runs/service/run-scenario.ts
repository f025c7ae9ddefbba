/*
 * Gets one answer to a scenario from up to three places in turn, and turns what goes wrong into a
 * result. `runScenario` sets the time limit and the signal, `findAnswer` walks the places, and
 * `send` makes a refusal a value so that the walk can go on. A failure of the own endpoint is
 * dropped, whereas an error thrown by the solution's or the expert's request ends the walk.
 */
import { isTimeout, ServiceError } from '#page/service/errors.ts';
import { path, request, type RequestOptions } from '#page/service/requests/request.ts';
import { readJson } from '#page/service/requests/transport.ts';
import type { Scenario } from '#page/solutions/records.ts';
import { stockName, WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { CUT_OFF, type RunError } from '../errors.ts';
import { agentAnswer, extractAnswerText, namedAnswer, withoutAnswer } from './answers.ts';
import { errorOf, givesReason } from './failures.ts';
import { questionFields, sharedFields, type SharedFields } from './fields.ts';
import type { WorkflowRunOptions } from '../records.ts';

/** For all requests of a run together. */
const SCENARIO_TIMEOUT_MS = 90_000;

interface ScenarioRunResult {
  success: boolean;
  answer?: string;
  /** The scenario's own endpoint gave the answer, and no expert. */
  fromOwnEndpoint?: true;
  /** Absent after the caller's own cancellation. */
  error?: RunError;
  durationMs: number;
}

interface Reply {
  reply?: unknown;
  /** It is none of 2xx. */
  refusal?: ServiceError;
}

/** No reply, or a 2xx that is no JSON, is thrown. */
async function send(address: string, options: RequestOptions): Promise<Reply> {
  try {
    return await request(
      address,
      { ...options, timeoutMs: SCENARIO_TIMEOUT_MS },
      async (response) => ({ reply: await readJson(response, { allowUnsuccessful: true }) }),
    );
  } catch (error) {
    // From 300 on the service has refused, and the caller may still try the next place. Anything
    // else is rethrown, which skips the expert.
    if (!(error instanceof ServiceError) || error.status < 300) throw error;
    return { refusal: error };
  }
}

function ownRequest(scenario: Scenario, query: string, shared: SharedFields): RequestOptions {
  if (scenario.apiMethod === 'POST')
    return { body: { query: query || scenario.prompt, ...shared } };
  const stock = WorkspaceNavStore.getState().selectedStock;
  const stockQuery = query.trim() || (stock && stockName(stock));
  // Typed text wins over the selected stock. Of the shared fields just the run's id goes into the
  // address, while the POST above carries them all.
  return { query: { stock_query: stockQuery, client_run_id: shared.client_run_id } };
}

async function findAnswer(
  solutionId: string,
  scenario: Scenario,
  query: string,
  { signal, clientRunId }: WorkflowRunOptions,
): Promise<{ answer: string; fromOwnEndpoint?: true }> {
  const { apiEndpoint, prompt, expert, workflowId } = scenario;
  const shared = sharedFields(clientRunId);
  if (apiEndpoint) {
    // When the run itself has ended, the next request says so.
    const own = await send(apiEndpoint, {
      ...ownRequest(scenario, query, shared),
      signal,
    }).then(
      ({ reply }) => extractAnswerText(reply),
      () => undefined,
    );
    if (own) return { answer: own, fromOwnEndpoint: true };
  }

  const question = query ? `${prompt}\n\n${query}` : prompt;
  const asked = await send(path`/api/v1/solutions/${solutionId}/ask`, {
    body: { query: question, ...shared, expert_hint: expert, workflow_hint: workflowId },
    signal,
  });
  let answer = namedAnswer(asked.reply);
  const failures = [asked.refusal ?? withoutAnswer(asked.reply)];

  if (!answer && expert) {
    // `invest.investment_analyst` gives the agent `invest` and the id `investment_analyst`.
    // Further dots stay in the id, and a name without a dot sends no `expert_id`.
    const [agent = '', ...expertId] = expert.split('.');
    const consulted = await send(path`/api/${agent}/consult`, {
      body: { ...questionFields(question), expert_id: expertId.join('.') || undefined, ...shared },
      signal,
    });
    answer = agentAnswer(consulted.reply);
    failures.push(consulted.refusal ?? withoutAnswer(consulted.reply));
  }
  // A failure that gives a reason is preferred, even if it came second; otherwise the solution's
  // failure is reported, as it was asked first.
  if (!answer) throw failures.find(givesReason) ?? failures[0];
  return { answer };
}

/** The first usable answer of the scenario's own endpoint, the solution and the expert. Never fails. */
export async function runScenario(
  solutionId: string,
  scenario: Scenario,
  query: string,
  { signal: cancelled, clientRunId }: WorkflowRunOptions = {},
): Promise<ScenarioRunResult> {
  const began = Date.now();
  const limit = new AbortController();
  // The `timeoutMs` in `send` starts anew with each request, so three slow ones could add up. This
  // timer spans them all.
  const timer = setTimeout(() => limit.abort(), SCENARIO_TIMEOUT_MS);
  const signal = cancelled ? AbortSignal.any([cancelled, limit.signal]) : limit.signal;
  try {
    const found = await findAnswer(solutionId, scenario, query, { signal, clientRunId });
    return { success: true, ...found, durationMs: Date.now() - began };
  } catch (failure) {
    // Asked of the limit itself first, because the error thrown after an abort need not look like
    // a timeout.
    const late = limit.signal.aborted || isTimeout(failure);
    const error = late ? CUT_OFF : errorOf(failure);
    return {
      success: false,
      ...(!cancelled?.aborted && { error }),
      durationMs: Date.now() - began,
    };
  } finally {
    // Without this the timer would outlive a run that ended early.
    clearTimeout(timer);
  }
}
