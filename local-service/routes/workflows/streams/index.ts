/*
 * Plays back a workflow as a stream of events and answers single questions. For each step the
 * client gets step_start, the answer in pieces as step_token, and step_complete; after the last
 * step come the merged answer and an end marker. The texts come from templates in the solution's
 * script, and the service's pace sets the piece size and answer length.
 */
import { answerTo } from '#local-service/chat/answer.ts';
import { EventStream } from '#local-service/http/event-stream.ts';
import { HttpError, routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import { askForApproval } from '../approvals.ts';
import { subjectOf, textsFor } from './texts.ts';
import { WORKFLOWS } from './workflows.generated.ts';

const STEP_PAUSE_MS = 300;
const TOKEN_PAUSE_MS = 25;

/**
 * Repeats the text after blank lines until the length is reached, cutting the last copy wherever
 * it ends. Text that is already long enough, or a length of 0, is left as it is.
 */
const lengthened = (text: string, length = 0) => text.padEnd(length, `\n\n${text}`);

const event = (type: string, fields: object) => ({ event: type, data: { type, ...fields } });

/** Runs the steps one after the other, whatever the workflow's mode. */
function streamWorkflow(request: ApiRequest<'solution' | 'workflow'>): EventStream {
  const { path, body, service } = request;
  const workflow = WORKFLOWS[`${path.solution}/${path.workflow}`];
  // Thrown before the stream is created, so an unknown workflow gets a plain 404 and not a broken
  // stream.
  if (!workflow) throw new HttpError(404, '流程不存在');
  const [name, ...steps] = workflow;
  const query = textOf(body.query);
  // The agent of the first step, such as 'finance' in 'finance.x'. Approvals are filed under it
  // when a step names no agent.
  const [leader = ''] = steps[0]?.[1].split('.') ?? [];
  const { chunkLength, answerLength } = service.pace;
  const texts = textsFor(path.solution);

  return new EventStream(async function* (pause) {
    const answers: string[] = [];
    for (const [index, [label, expertId, byPerson]] of steps.entries()) {
      const began = Date.now();
      const step = index + 1;
      const [agent = '', expert] = expertId.split('.');
      yield event('step_start', { step, agent, expert });
      await pause(STEP_PAUSE_MS);
      // The approval is filed, but the stream doesn't wait for the decision: the step gets a fixed
      // text, ends as awaiting_approval, and the next one starts.
      if (byPerson) {
        askForApproval(request, {
          agent_name: agent || leader,
          action: `${name}：${label}`,
          reason: `${subjectOf(query)}（演示）`,
          solution_id: path.solution,
        });
      }
      const answer = byPerson
        ? texts.handedToPerson(label)
        : lengthened(texts.stepAnswer(label, agent, query), answerLength);
      // With pieces of 4, an answer of 10 characters is sent as 4, 4 and 2. The piece size must be
      // above zero or the loop would never end.
      for (let at = 0; at < answer.length; at += chunkLength) {
        yield event('step_token', { step, content: answer.slice(at, at + chunkLength) });
        await pause(TOKEN_PAUSE_MS);
      }
      answers.push(answer);
      yield event('step_complete', {
        step,
        agent,
        expert,
        success: true,
        ...(byPerson && { status: 'awaiting_approval' }),
        answer,
        elapsed_ms: Date.now() - began,
      });
    }
    yield event('complete', {
      merged_answer: `# ${texts.titleOf(name)}\n\n${answers.join('\n\n')}${texts.note}`,
    });
    // Must come last; it is a bare string without an event name, unlike the others.
    yield { data: '[DONE]' };
  });
}

/** Running a solution's workflows and scenarios. */
export const runRoutes = routes({
  'POST /api/v1/solutions/{solution}/workflows/{workflow}/stream': streamWorkflow,
  'POST /api/v1/solutions/{solution}/ask': ({ body, service }) => {
    const query = textOf(body.query);
    if (!query) throw new HttpError(422, '缺少问题内容');
    // Only the part before the first dot counts: 'finance.x' asks the agent 'finance'.
    const [agent = ''] = textOf(body.expert_hint).split('.');
    return { answer: answerTo(agent, query, { length: service.pace.answerLength }).text };
  },
});
