import { statusOf } from '#page/service/errors.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import type { ExpertOfKind } from '#page/solutions/records.ts';
import { agentAnswer, namedAnswer } from './answers.ts';
import { questionFields } from './fields.ts';
import { expertOf, type Run } from '../records.ts';

const STEP_TIMEOUT_MS = 120_000;

const post = (run: Run, address: string, answer: Schema<string | undefined>, body: object) =>
  requestJson(address, answer, {
    body: { ...body, ...run.shared },
    signal: run.signal,
    timeoutMs: STEP_TIMEOUT_MS,
  });

async function consultAgentFallback(run: Run, agent: string, query: string): Promise<string> {
  for (const address of [path`/api/${agent}/consult`, path`/api/${agent}/chat`]) {
    const answer = await post(run, address, agentAnswer, questionFields(query)).catch(() =>
      run.signal?.throwIfAborted(),
    );
    if (answer) return answer;
  }
  throw new Error('所有端点均不可用');
}

/** The service turned the question itself down, as with 403 or 429: the agent would do the same. */
const isFinal = (status: number): boolean =>
  status >= 300 && status < 500 && status !== 401 && status !== 404;

/** One step's answer, from the solution's endpoint or else from the agent's own. */
export async function askStepExpert(run: Run, step: ExpertOfKind, query: string): Promise<string> {
  const answer = await post(run, path`/api/v1/solutions/${run.solutionId}/ask`, namedAnswer, {
    query,
    expert_hint: expertOf(step),
    params: run.params,
  }).catch((error: unknown) => {
    run.signal?.throwIfAborted();
    const status = statusOf(error);
    if (status && isFinal(status)) throw new Error(`API ${status}`, { cause: error });
    return undefined;
  });
  return answer ?? consultAgentFallback(run, step.agent, query);
}
