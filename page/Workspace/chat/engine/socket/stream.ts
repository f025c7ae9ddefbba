import { authHeaders } from '#page/service/client.ts';
import type { OrchestrationState } from '../../stores/records.ts';
import { finishWith, type Answer, type Changes } from '../answer.ts';
import { extrasOf, isRecord, textOf, type Heard } from '../extras.ts';
import { contextOf, type AgentQuery } from '../query.ts';
import { teamAfter } from './events.ts';
import { dropSocket, socketOf } from './pool.ts';

/** So long the service may be silent before the answer is sought elsewhere. */
const PATIENCE_MS = 12_000;

function payloadOf(query: AgentQuery): string {
  const token = authHeaders()['Authorization']?.replace(/^Bearer /, '');
  return JSON.stringify({ query: query.text, ...(token && { token }), ...contextOf(query) });
}

function parse(message: string): Heard | undefined {
  try {
    const event: unknown = JSON.parse(message);
    return isRecord(event) ? event : undefined;
  } catch {
    return undefined;
  }
}

/** An end that the service meant, as opposed to a crash, a restart or a lost line. */
const isProper = ({ code }: CloseEvent): boolean => code === 1000 || code === 1005;

/** Asks over the agent's socket and writes the answer. Fails when it isn't complete. */
export function streamViaAgentSocket(
  query: AgentQuery,
  answer: Answer,
  signal: AbortSignal,
): Promise<void> {
  return new Promise((done, fail) => {
    signal.throwIfAborted();
    const socket = open(query);
    /** Aborted when this answer is over: the socket lives on, and what it still says is not for us. */
    const over = new AbortController();
    const listening = { signal: over.signal };
    let patience: ReturnType<typeof setTimeout>;
    let team: OrchestrationState | undefined;

    const end = (): void => {
      over.abort();
      clearTimeout(patience);
    };
    const refuse = (reason: string): void => {
      end();
      fail(new Error(reason));
    };
    const breakOff = (reason: Error): void => {
      end();
      dropSocket(query.agent, socket);
      fail(reason);
    };
    const wait = (): void => {
      clearTimeout(patience);
      patience = setTimeout(() => breakOff(new Error('WebSocket 超时')), PATIENCE_MS);
    };
    const complete = (extras: Changes): void => {
      end();
      try {
        finishWith(extras, answer);
        done();
      } catch (error) {
        fail(error);
      }
    };

    const hear = (message: string): void => {
      wait();
      const event = parse(message);
      if (!event) {
        answer.write(message);
        return;
      }
      switch (event['type']) {
        case 'chat_chunk':
          answer.write(textOf(event['chunk']));
          break;
        case 'chunk':
          answer.write(textOf(event['content']));
          break;
        case 'sources':
          answer.set(extrasOf({}, event['sources']));
          break;
        case 'confidence':
          answer.set(extrasOf({ confidence: event['confidence'] ?? event['value'] }, undefined));
          break;
        case 'chat_complete':
        case 'done':
          complete(extrasOf(event, event['source_citation'] ?? event['sources']));
          break;
        case 'error':
          refuse(textOf(event['message']) || 'WS 错误');
          break;
        case 'auth_required':
          refuse('需要登录后才能使用');
          break;
        default: {
          const changed = teamAfter(event, team);
          if (!changed) break;
          team = changed;
          answer.set({ orchestration: team });
        }
      }
    };

    const ask = (): void => socket.send(payloadOf(query));
    socket.addEventListener('message', ({ data }) => hear(textOf(data)), listening);
    socket.addEventListener('error', () => breakOff(new Error('WebSocket 连接失败')), listening);
    socket.addEventListener(
      'close',
      (event) => {
        // Half an answer that the service ended on purpose counts as one.
        if (isProper(event) && !answer.isEmpty()) complete({});
        else breakOff(new Error('WebSocket 连接失败'));
      },
      listening,
    );
    signal.addEventListener('abort', () => breakOff(signal.reason as Error), listening);
    wait();
    if (socket.readyState === WebSocket.OPEN) ask();
    else socket.addEventListener('open', ask, listening);
  });
}

function open({ agent }: AgentQuery): WebSocket {
  try {
    return socketOf(agent);
  } catch {
    throw new Error('WebSocket 不可用');
  }
}
