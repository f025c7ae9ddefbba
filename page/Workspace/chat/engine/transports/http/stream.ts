import {
  isTimeout,
  refusalText,
  ServiceError,
  statusOf,
  timeoutError,
} from '#page/service/errors.ts';
import { request } from '#page/service/requests/request.ts';
import { STREAM_TIMEOUTS, textChunks } from '#page/service/streams/events.ts';
import { finishWith, type Answer } from '../../answer.ts';
import { contextOf, type AgentQuery } from '../../query.ts';
import { readEvents, readWhole } from './read.ts';

/** Experts may think this long before an endpoint answers, all endpoints together. */
const BEGINS_WITHIN_MS = 300_000;

const ENDPOINTS = ['/consult', '/secretary/chat', '/chat'];

/** The service doesn't know the user any more, even after the token was renewed. */
export class SignInExpired extends Error {
  constructor() {
    super('AUTH:EXPIRED');
  }
}

/** Each endpoint reads the question under a name of its own. */
function bodyOf(query: AgentQuery): object {
  const { text } = query;
  const question = { query: text, request: text, question: text, message: text };
  return { ...question, stream: true, ...contextOf(query) };
}

/** Told to the user, such as a used-up quota; a missing endpoint is no answer to the question. */
const saysWhy = (error: unknown): boolean =>
  error instanceof ServiceError && error.status !== 404 && refusalText(error.body) !== undefined;

/** Asks the agent over HTTP, at the first endpoint that answers, and writes the answer. */
export async function streamViaHttp(
  query: AgentQuery,
  answer: Answer,
  signal: AbortSignal,
): Promise<void> {
  const late = new AbortController();
  const timer = setTimeout(() => late.abort(timeoutError()), BEGINS_WITHIN_MS);
  const onBegin = (): void => clearTimeout(timer);
  const either = AbortSignal.any([signal, late.signal]);
  await askEndpoints(query, answer, either, onBegin).finally(onBegin);
}

async function askEndpoints(
  query: AgentQuery,
  answer: Answer,
  signal: AbortSignal,
  onBegin: () => void,
): Promise<void> {
  const options = { ...STREAM_TIMEOUTS, body: bodyOf(query), signal };
  let answered = false;
  let refusal: unknown;
  const read = async (response: Response, onData: () => void): Promise<void> => {
    answered = true;
    onBegin();
    const type = response.headers.get('content-type') ?? '';
    const isStream = type.includes('text/event-stream') && !type.includes('application/json');
    const chunks = textChunks(response, onData);
    finishWith(await (isStream ? readEvents : readWhole)(chunks, answer), answer);
  };

  for (const endpoint of ENDPOINTS) {
    try {
      return await request(query.agent.baseUrl + endpoint, options, read);
    } catch (error) {
      if (answered || signal.aborted || isTimeout(error)) throw error;
      if (statusOf(error) === 401) throw new SignInExpired();
      if (saysWhy(error)) refusal ??= error;
    }
  }
  throw refusal ?? new Error('所有 HTTP 端点均不可用');
}
