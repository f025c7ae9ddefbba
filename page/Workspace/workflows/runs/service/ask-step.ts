import { isTimeout, statusOf } from '#page/service/errors.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import type { Schema } from '#page/service/requests/schema.ts';
import { STREAM_TIMEOUTS } from '#page/service/streams/events.ts';
import type { ExpertOfKind } from '#page/solutions/records.ts';
import { agentAnswer, namedAnswer, withoutAnswer } from './answers.ts';
import { errorOf, givesReason, RunFailure } from './failures.ts';
import { questionFields } from './fields.ts';
import { expertOf, type Run } from '../records.ts';

/** For a caller that can't cancel. Others may let an expert work as long as a stream. */
const STEP_TIMEOUT_MS = 120_000;

/** The service turned the question itself down, as with 403 or 429: the agent would do the same. */
const isFinal = (status: number): boolean =>
  status >= 300 && status < 500 && status !== 401 && status !== 404;

const required =
  (answerIn: Schema<string | undefined>): Schema<string> =>
  (reply) => {
    const answer = answerIn(reply);
    if (!answer) throw withoutAnswer(reply);
    return answer;
  };

/** One step's answer, from the solution's endpoint or else from the agent's own. */
export async function askStepExpert(run: Run, step: ExpertOfKind, query: string): Promise<string> {
  const failures: unknown[] = [];
  const post = async (address: string, answerIn: Schema<string | undefined>, body: object) => {
    try {
      return await requestJson(address, required(answerIn), {
        body: { ...body, ...run.shared },
        signal: run.signal,
        timeoutMs: run.signal ? STREAM_TIMEOUTS.timeoutMs : STEP_TIMEOUT_MS,
      });
    } catch (failure) {
      run.signal?.throwIfAborted();
      // An expert who has been at it for so long isn't asked all over again.
      if (run.signal && isTimeout(failure)) throw failure;
      failures.push(failure);
      return undefined;
    }
  };

  const answer = await post(path`/api/v1/solutions/${run.solutionId}/ask`, namedAnswer, {
    query,
    expert_hint: expertOf(step),
    params: run.params,
  });
  if (answer) return answer;
  if (isFinal(statusOf(failures[0]) ?? 0)) throw failures[0];

  for (const address of [path`/api/${step.agent}/consult`, path`/api/${step.agent}/chat`]) {
    const given = await post(address, agentAnswer, questionFields(query));
    if (given) return given;
  }
  // Who is asked next knows less of the matter.
  throw (
    failures.find(givesReason) ??
    new RunFailure({ ...errorOf(failures[0]), text: '所有端点均不可用' })
  );
}
