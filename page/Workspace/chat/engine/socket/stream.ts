import { authHeaders } from '#page/service/client.ts';
import { finishWith, type Answer, type Changes } from '../answer.ts';
import { textOf } from '../extras.ts';
import { contextOf, type AgentQuery } from '../query.ts';
import { hear } from './events.ts';
import { dropSocket, socketOf } from './pool.ts';

/** So long the service may be silent before the answer is sought elsewhere. */
const PATIENCE_MS = 12_000;

function payloadOf(query: AgentQuery): string {
  const token = authHeaders()['Authorization']?.replace(/^Bearer /, '');
  return JSON.stringify({ query: query.text, ...(token && { token }), ...contextOf(query) });
}

/** An end that the service meant, as opposed to a crash, a restart or a lost line. */
const isProper = ({ code }: CloseEvent): boolean => code === 1000 || code === 1005;

function open({ agent }: AgentQuery): WebSocket {
  try {
    return socketOf(agent);
  } catch {
    throw new Error('WebSocket 不可用');
  }
}

/** Asks over the agent's socket and writes the answer. Fails when it isn't complete. */
export function streamViaAgentSocket(
  query: AgentQuery,
  answer: Answer,
  signal: AbortSignal,
): Promise<void> {
  return new Promise((done, fail) => {
    signal.throwIfAborted();
    const socket = open(query);
    /** Aborted with the end of this answer: the socket lives on, and what it still says is not for us. */
    const over = new AbortController();
    const listening = { signal: over.signal };
    let patience: ReturnType<typeof setTimeout>;

    const end = (how: () => void): void => {
      over.abort();
      clearTimeout(patience);
      how();
    };
    const complete = (extras: Changes): void =>
      end(() => {
        try {
          done(finishWith(extras, answer));
        } catch (error) {
          fail(error);
        }
      });
    const breakOff = (reason: unknown): void =>
      end(() => {
        dropSocket(query.agent, socket);
        fail(reason);
      });
    const wait = (): void => {
      clearTimeout(patience);
      patience = setTimeout(() => breakOff(new Error('WebSocket 超时')), PATIENCE_MS);
    };
    const ask = (): void => socket.send(payloadOf(query));
    const lost = (): void => breakOff(new Error('WebSocket 连接失败'));

    socket.addEventListener(
      'message',
      ({ data }) => {
        wait();
        const ending = hear(textOf(data), answer);
        if (!ending) return;
        if ('extras' in ending) complete(ending.extras);
        else end(() => fail(new Error(ending.refusal)));
      },
      listening,
    );
    socket.addEventListener('error', lost, listening);
    // Half an answer that the service ended on purpose counts as one.
    socket.addEventListener(
      'close',
      (event) => (isProper(event) && !answer.isEmpty() ? complete({}) : lost()),
      listening,
    );
    signal.addEventListener('abort', () => breakOff(signal.reason), listening);
    wait();
    if (socket.readyState === WebSocket.OPEN) ask();
    else socket.addEventListener('open', ask, listening);
  });
}
