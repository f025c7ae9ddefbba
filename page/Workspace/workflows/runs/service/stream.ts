import { isTimeout } from '#page/service/errors.ts';
import { path, request } from '#page/service/requests/request.ts';
import { parseJson } from '#page/service/requests/schema.ts';
import { parseEvents, STREAM_TIMEOUTS, textChunks } from '#page/service/streams/events.ts';
import { CUT_OFF, type RunError } from '../errors.ts';
import { isDone, type Run } from '../records.ts';
import { errorToldIn } from './failures.ts';
import { applyStreamEvent, markUnfinishedSteps, workflowStreamEvent } from './stream-events.ts';

/** What a stream told of the run as a whole; of its steps the records tell. */
export interface StreamOutcome {
  mergedAnswer?: string;
  error?: RunError;
}

/** Has the service run the whole workflow, and follows its events. */
export async function runWorkflowStream(run: Run): Promise<StreamOutcome | 'unavailable'> {
  const { solutionId, workflow, query, params, signal } = run;
  const outcome: StreamOutcome = {};

  async function follow(response: Response, onData: () => void): Promise<void> {
    // "[DONE]" ends its chunk only; the stream ends when the service closes it.
    let skipping = false;
    const chunks = textChunks(response, () => {
      skipping = false;
      onData();
    });
    for await (const { name, data } of parseEvents(chunks)) {
      skipping ||= data.trim() === '[DONE]';
      const payload = skipping ? undefined : parseJson(data);
      if (!workflowStreamEvent.matches?.(payload)) continue;
      const event = workflowStreamEvent(payload);
      event.type = name?.trim() || event.type;
      if (event.type === 'error') {
        outcome.error = errorToldIn(event.error ?? event.message, '工作流执行失败');
        return;
      }
      if (event.type !== 'complete') applyStreamEvent(run, event);
      else if (event.merged_answer.trim()) outcome.mergedAnswer = event.merged_answer;
    }
  }

  try {
    await request(
      path`/api/v1/solutions/${solutionId}/workflows/${workflow.id}/stream`,
      { ...STREAM_TIMEOUTS, signal, body: { query, params, ...run.shared } },
      follow,
    );
  } catch (error) {
    if (signal?.aborted || isTimeout(error)) outcome.error = CUT_OFF;
    // Starting over would ask, and pay, a second time for the steps that are done.
    else if (!run.records.some(isDone)) return 'unavailable';
  }
  markUnfinishedSteps(run);
  return outcome;
}
