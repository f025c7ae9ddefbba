import { answerTo } from '../../chat/answer.ts';
import { socketLine, streamLine } from '../../chat/lines.ts';
import { speak } from '../../chat/speak.ts';
import { Refusal, routes, sockets, textOf, type Ask, type Visit } from '../../http/routes.ts';

/** One socket carries one question after another; a new one ends the answer before it. */
function talk({ service, path, pathname, socket }: Visit<'kind'>): void {
  let current = new AbortController();
  socket.on('close', () => current.abort());
  socket.on('message', (data: Buffer) => {
    const asked = parse(data.toString());
    if (asked.type === 'ping') {
      socket.send('{"type":"pong"}');
      return;
    }
    current.abort();
    current = new AbortController();
    const trouble = service.faults.take(pathname, 'question');
    const token = textOf(asked.token);
    if (trouble?.do === 'expire') service.accounts.expire(token);
    if (!service.accounts.find(token)) {
      socket.send('{"type":"auth_required"}');
      return;
    }
    const answer = answerTo(
      { kind: path.kind, text: textOf(asked.query) },
      service.pace.answerLength,
    );
    void speak(answer, socketLine(socket, current.signal), service.pace, trouble);
  });
}

function parse(message: string): Record<string, unknown> {
  try {
    return (JSON.parse(message) ?? {}) as Record<string, unknown>;
  } catch {
    return {};
  }
}

function answerOf({ service, path, body }: Ask<'kind'>) {
  const question = [body.query, body.request, body.question, body.message]
    .map(textOf)
    .find(Boolean);
  if (!question) throw new Refusal(422, '缺少问题内容');
  return answerTo({ kind: path.kind, text: question }, service.pace.answerLength);
}

/** A stream when one is wanted, else the whole answer at once. */
async function streamed(ask: Ask<'kind'>) {
  if (ask.body.stream !== true) return whole(ask);
  await speak(answerOf(ask), streamLine(ask.res), ask.service.pace, ask.trouble);
  return undefined;
}

function whole(ask: Ask<'kind'>) {
  const { text: answer, extras } = answerOf(ask);
  return { answer, ...extras };
}

export const chatRoutes = routes({
  'POST /api/{kind}/consult': streamed,
  'POST /api/{kind}/secretary/chat': whole,
  'POST /api/{kind}/chat': streamed,
});

export const chatSockets = sockets({ '/ws/{kind}/chat': talk });
