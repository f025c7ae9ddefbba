/*
 * Answers questions put to an expert, over HTTP as JSON or an event stream, and over a WebSocket.
 * Each way in leads to `answer`, which begins a workflow or looks up a reply, saves the store and
 * returns text with extras; the caller then chooses how that travels. On a socket the token comes
 * with each question and is checked each time, while the HTTP handlers find the account in the
 * request.
 */
import type { Account } from '#local-service/core/account.ts';
import { earlierQuestions } from '#local-service/chat/earlier-questions.ts';
import { answerTo, NOTE, type Answer } from '#local-service/chat/answer.ts';
import { socketTransport, eventStreamTransport } from '#local-service/chat/transports.ts';
import { streamAnswer } from '#local-service/chat/stream.ts';
import {
  HttpError,
  routes,
  sockets,
  textOf,
  type ApiRequest,
  type SocketRequest,
} from '#local-service/http/routes.ts';
import { templates, type Template } from '../workflows/engine/templates.ts';
import type { Service } from '#local-service/core/service.ts';
import { addRun, advance } from '../workflows/engine/run.ts';
import { detailOf } from '../workflows/engine/views.ts';

function begin(
  service: Service,
  account: Account,
  kind: string,
  { id: type, name, steps }: Template,
): Answer {
  // The run is advanced before it is described, so the reply shows the state it has reached by
  // then.
  const run = addRun(service, account.id, kind, { name, type, steps, started: Date.now() });
  return {
    text: `已启动「${name}」，共 ${steps.length} 步。需要你确认的时候，我会在工作流里提醒你。${NOTE}`,
    extras: { workflow_instance: detailOf(advance(run)) },
  };
}

/** "启动合同审查" begins that workflow; everything else is answered from the scenes. */
function answer(
  service: Service,
  account: Account,
  kind: string,
  question: string,
  conversation: string,
  solutionId: string,
): Answer {
  // The account id in the key keeps equal conversation ids of two accounts apart. Without a
  // conversation the key stays empty.
  const earlier = earlierQuestions(
    service,
    conversation && `${account.id} ${conversation}`,
    question,
  );
  // Polite openings may repeat: 请帮我启动合同审查 matches, but a verb later in the sentence does not. If
  // no template name occurs in the question, it is answered like any other.
  const asksToBegin = /^(请|帮我|麻烦)*(启动|开始|运行)/.test(question);
  const template = asksToBegin && templates.find(({ name }) => question.includes(name));
  const reply = template
    ? begin(service, account, kind, template)
    : answerTo(kind, question, { length: service.pace.answerLength, earlier, solutionId });
  try {
    // At once: a socket saves nothing by itself, and a stream only when it has ended.
    service.store.save();
  } catch (error) {
    console.error('The conversation was not saved:', error);
  }
  return reply;
}

/** One socket carries one question after another; a new one ends the answer before it. */
function talk({ service, path, pathname, socket }: SocketRequest<'kind'>): void {
  let current = new AbortController();
  // Reads `current` when the socket closes, so it stops the latest answer and not the first.
  socket.on('close', () => current.abort());
  socket.on('message', (data: Buffer) => {
    const asked = parse(data.toString());
    // Handled before the abort below, so a ping does not cut off a running answer.
    if (asked.type === 'ping') {
      socket.send('{"type":"pong"}');
      return;
    }
    current.abort();
    current = new AbortController();
    const fault = service.faults.take(pathname, 'question');
    const token = textOf(asked.token);
    // Expiring comes before the lookup, so this very question already finds the token invalid.
    if (fault?.do === 'expire') service.accounts.expire(token);
    const account = service.accounts.find(token);
    if (!account) {
      socket.send('{"type":"auth_required"}');
      return;
    }
    const reply = answer(
      service,
      account,
      path.kind,
      textOf(asked.query),
      textOf(asked.conversation_id),
      textOf(asked.solution_id),
    );
    // Not awaited: the handler returns at once, and the next question can abort this answer
    // through its signal.
    void streamAnswer(reply, socketTransport(socket, current.signal), service.pace, fault);
  });
}

function parse(message: string): Record<string, unknown> {
  try {
    // The text `null` is valid JSON, and reading a property of it would throw; it becomes an empty
    // object.
    return (JSON.parse(message) ?? {}) as Record<string, unknown>;
  } catch {
    return {};
  }
}

function answerOf({ service, account, path, body }: ApiRequest<'kind'>) {
  const question = [body.query, body.request, body.question, body.message]
    .map(textOf)
    .find(Boolean);
  if (!question) throw new HttpError(422, '缺少问题内容');
  const [conversation, solution] = [textOf(body.conversation_id), textOf(body.solution_id)];
  return answer(service, account, path.kind, question, conversation, solution);
}

/** A stream when one is wanted, else the whole answer at once. */
async function streamed(request: ApiRequest<'kind'>) {
  if (request.body.stream !== true) return whole(request);
  // `answerOf` runs before the transport is made, so a missing question is refused before the
  // stream is set up.
  await streamAnswer(
    answerOf(request),
    eventStreamTransport(request.res),
    request.service.pace,
    request.fault,
  );
  return undefined;
}

function whole(request: ApiRequest<'kind'>) {
  const { text, extras } = answerOf(request);
  return { answer: text, ...extras };
}

export const chatRoutes = routes({
  'POST /api/{kind}/consult': streamed,
  'POST /api/{kind}/secretary/chat': whole,
  'POST /api/{kind}/chat': streamed,
});

export const chatSockets = sockets({ '/ws/{kind}/chat': talk });
