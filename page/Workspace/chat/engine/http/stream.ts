import { authFetch } from '#page/service/client.ts';
import { finishWith, type Answer } from '../answer.ts';
import { contextOf, type AgentQuery } from '../query.ts';
import { piecesOf, readEvents, readWhole } from './read.ts';
import { whileHeard, type SilenceTimeout } from './silence.ts';

const ENDPOINTS = ['/consult', '/secretary/chat', '/chat'];

/** The service doesn't know the user any more, even after the token was renewed. */
export class SignInExpired extends Error {
  constructor() {
    super('AUTH:EXPIRED');
  }
}

/** Each endpoint reads the question under a name of its own. */
const bodyOf = (query: AgentQuery): string => {
  const { text } = query;
  const asked = { query: text, request: text, question: text, message: text };
  return JSON.stringify({ ...asked, stream: true, ...contextOf(query) });
};

/** The first endpoint that answers, in order. */
async function firstAnswer(
  query: AgentQuery,
  { signal, heard }: SilenceTimeout,
): Promise<Response> {
  const body = bodyOf(query);
  for (const path of ENDPOINTS) {
    try {
      const response = await authFetch(query.agent.baseUrl + path, {
        method: 'POST',
        body,
        signal,
      });
      heard();
      if (response.status === 401) throw new SignInExpired();
      if (response.ok) return response;
    } catch (error) {
      if (error instanceof SignInExpired) throw error;
      signal.throwIfAborted();
    }
  }
  throw new Error('所有 HTTP 端点均不可用');
}

/** Asks the agent over HTTP and writes the answer. */
export async function streamViaHttp(
  query: AgentQuery,
  answer: Answer,
  asker: AbortSignal,
): Promise<void> {
  const patience = whileHeard(asker);
  try {
    const response = await firstAnswer(query, patience);
    const type = response.headers.get('content-type') ?? '';
    const isStream = type.includes('text/event-stream') && !type.includes('application/json');
    const pieces = piecesOf(response, patience.heard);
    finishWith(await (isStream ? readEvents : readWhole)(pieces, answer), answer);
  } finally {
    patience.end();
  }
}
