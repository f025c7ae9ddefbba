import { authHeaders } from '#page/service/client.ts';
import { text } from '#page/service/requests/schema.ts';
import { finishWith, type Answer, type Changes } from '../../answer.ts';
import { contextOf, type AgentQuery } from '../../query.ts';
import { applyMessage } from './events.ts';
import { releaseSocket, takeSocket } from './pool.ts';

/** After so much silence the question goes over HTTP. */
const IDLE_TIMEOUT_MS = 12_000;

function payloadOf(query: AgentQuery): string {
  const token = authHeaders()['Authorization']?.replace(/^Bearer /, '');
  return JSON.stringify({ query: query.text, ...(token && { token }), ...contextOf(query) });
}

/** An end that the service meant, as opposed to a crash, a restart or a lost line. */
const isNormalClose = ({ code }: CloseEvent): boolean => code === 1000 || code === 1005;

function open({ agent }: AgentQuery): WebSocket {
  try {
    return takeSocket(agent);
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
  return new Promise((resolve, reject) => {
    signal.throwIfAborted();
    const socket = open(query);
    /** Aborted with the end of this answer: the socket lives on, and what it still says is not for us. */
    const over = new AbortController();
    const listening = { signal: over.signal };
    let timeout: ReturnType<typeof setTimeout>;

    const end = (how: () => void): void => {
      over.abort();
      clearTimeout(timeout);
      how();
    };
    const complete = (extras: Changes): void =>
      end(() => {
        releaseSocket(query.agent, socket);
        try {
          resolve(finishWith(extras, answer));
        } catch (error) {
          reject(error);
        }
      });
    const refused = (reason: string): void =>
      end(() => {
        releaseSocket(query.agent, socket);
        reject(new Error(reason));
      });
    const abandon = (reason: unknown): void =>
      end(() => {
        socket.close();
        reject(reason);
      });
    const restartTimeout = (): void => {
      clearTimeout(timeout);
      timeout = setTimeout(() => abandon(new Error('WebSocket 超时')), IDLE_TIMEOUT_MS);
    };
    const ask = (): void => socket.send(payloadOf(query));
    const lost = (): void => abandon(new Error('WebSocket 连接失败'));

    socket.addEventListener(
      'message',
      ({ data }) => {
        restartTimeout();
        const ending = applyMessage(text(data), answer);
        if (!ending) return;
        if ('extras' in ending) complete(ending.extras);
        else refused(ending.refusal);
      },
      listening,
    );
    socket.addEventListener('error', lost, listening);
    // The service ended it on purpose: another way would bring no more.
    const closed = (): void =>
      end(() => {
        answer.stop('service');
        resolve();
      });
    socket.addEventListener(
      'close',
      (event) => (isNormalClose(event) && !answer.isEmpty() ? closed() : lost()),
      listening,
    );
    signal.addEventListener('abort', () => abandon(signal.reason), listening);
    restartTimeout();
    if (socket.readyState === WebSocket.OPEN) ask();
    else socket.addEventListener('open', ask, listening);
  });
}
