import { ServiceError } from '#page/service/errors.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import type { ExpertOfKind } from '#page/solutions/records.ts';
import { agentAnswer, namedAnswer, reasonIn } from './answers.ts';
import { questionFields } from './fields.ts';
import { expertOf, type Run } from '../records.ts';

const STEP_TIMEOUT_MS = 120_000;

/** The service turned the question itself down, as with 403 or 429: the agent would do the same. */
const isFinal = (status: number): boolean =>
  status >= 300 && status < 500 && status !== 401 && status !== 404;

/** One step's answer, from the solution's endpoint or else from the agent's own. */
export async function askStepExpert(run: Run, step: ExpertOfKind, query: string): Promise<string> {
  /** The first one given: who is asked next knows less of the matter. */
  let reason: string | undefined;
  const withReason =
    (answer: Schema<string | undefined>): Schema<string | undefined> =>
    (reply) => {
      const found = answer(reply);
      if (!found) reason ??= reasonIn(reply);
      return found;
    };
  const post = async (address: string, answer: Schema<string | undefined>, body: object) => {
    try {
      return await requestJson(address, withReason(answer), {
        body: { ...body, ...run.shared },
        signal: run.signal,
        timeoutMs: STEP_TIMEOUT_MS,
      });
    } catch (error) {
      run.signal?.throwIfAborted();
      if (error instanceof ServiceError) reason ??= reasonIn(error.body, true);
      return error;
    }
  };

  const answer = await post(path`/api/v1/solutions/${run.solutionId}/ask`, namedAnswer, {
    query,
    expert_hint: expertOf(step),
    params: run.params,
  });
  if (typeof answer === 'string') return answer;
  if (answer instanceof ServiceError && isFinal(answer.status))
    throw new Error(reason ?? `API ${answer.status}`, { cause: answer });

  for (const address of [path`/api/${step.agent}/consult`, path`/api/${step.agent}/chat`]) {
    const given = await post(address, agentAnswer, questionFields(query));
    if (typeof given === 'string') return given;
  }
  throw new Error(reason ?? '所有端点均不可用');
}
