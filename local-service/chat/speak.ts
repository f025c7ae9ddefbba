import { setTimeout as sleep } from 'node:timers/promises';
import { spared, type Trouble } from '../faults.ts';
import type { Answer } from './answer.ts';
import type { Team } from './scene.ts';

/** How fast answers come. */
export interface Pace {
  chunksPerSecond: number;
  /** Characters in a chunk, on average. */
  chunkLength: number;
  /** Answers are filled up to this many characters. */
  answerLength?: number;
}

/** About what a person can just follow. */
export const NATURAL: Pace = { chunksPerSecond: 40, chunkLength: 5 };

export type SpokenEvent = { type: string } & Record<string, unknown>;

/** Where an answer goes: a socket or an event stream. */
export interface Line {
  send(event: SpokenEvent): void;
  /** Text that breaks the protocol. */
  sendRaw(text: string): void;
  /** Ends properly, before its time. */
  close(code?: number): void;
  /** Ends without a word. */
  cut(): void;
  /** Aborted when nobody listens any more. */
  gone: AbortSignal;
}

/** Speaks an answer at its pace, with the trouble that was ordered for it. */
export async function speak(
  answer: Answer,
  line: Line,
  pace: Pace,
  trouble?: Trouble,
): Promise<void> {
  try {
    let ahead = trouble;
    const strike = async (sent: number) => {
      if (!ahead || sent < spared(ahead)) return true;
      const now = ahead;
      ahead = undefined;
      return meet(now, line);
    };

    if (!(await strike(0))) return;
    if (answer.team)
      await reportTeam(answer.team, line, NATURAL.chunksPerSecond / pace.chunksPerSecond);

    const letters = Array.from(answer.text);
    const begun = performance.now();
    let sent = 0;
    for (let chunks = 0; sent < letters.length; chunks++) {
      const due = begun + (chunks * 1000) / pace.chunksPerSecond - performance.now();
      if (due > 1) await sleep(due, undefined, { signal: line.gone });
      // Longer and shorter by turns, as words are.
      const length = Math.max(1, Math.round(pace.chunkLength * (0.5 + ((chunks * 7) % 11) / 10)));
      line.send({ type: 'chat_chunk', chunk: letters.slice(sent, sent + length).join('') });
      sent += length;
      if (!(await strike(sent))) return;
    }
    const { sources, confidence } = answer.extras;
    if (sources) line.send({ type: 'sources', sources });
    if (confidence !== undefined) line.send({ type: 'confidence', confidence });
    line.send({ type: 'chat_complete', ...answer.extras });
  } catch (error) {
    if (!line.gone.aborted) throw error;
  }
}

/** Whether the answer goes on afterwards. */
async function meet(trouble: Trouble, line: Line): Promise<boolean> {
  switch (trouble.do) {
    case 'wait':
      await sleep(trouble.seconds * 1000, undefined, { signal: line.gone });
      return true;
    case 'garbage':
      line.sendRaw('<html>502 Bad Gateway');
      return true;
    case 'hang':
      return false;
    case 'error':
      line.send({
        type: 'error',
        message: trouble.message ?? '专家服务内部错误',
        error: trouble.error,
      });
      return false;
    case 'close':
      line.close(trouble.code);
      return false;
    case 'drop':
    case 'refuse':
    case 'status':
      line.cut();
      return false;
    case 'expire':
    default:
      return true;
  }
}

async function reportTeam({ mode, experts }: Team, line: Line, slowness: number): Promise<void> {
  line.send({
    type: 'orchestration_start',
    mode,
    experts: experts.map(({ id, label }) => ({ id, label })),
  });
  const work = async ({ id, ms, error }: Team['experts'][number]) => {
    line.send({ type: 'expert_start', expert_id: id });
    await sleep(ms * slowness, undefined, { signal: line.gone });
    line.send({
      type: error ? 'expert_error' : 'expert_done',
      expert_id: id,
      elapsed_ms: ms,
      ...(error && { error }),
    });
  };
  if (mode === 'sequential') for (const expert of experts) await work(expert);
  else await Promise.all(experts.map(work));
  const times = experts.map(({ ms }) => ms);
  const total = mode === 'sequential' ? times.reduce((a, b) => a + b, 0) : Math.max(...times);
  line.send({ type: 'orchestration_done', total_elapsed_ms: total });
}
