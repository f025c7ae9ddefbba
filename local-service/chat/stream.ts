import { setTimeout as sleep } from 'node:timers/promises';
import { charsBeforeFault, type Fault } from '../core/faults.ts';
import { slowness, type Pace } from '../core/pace.ts';
import type { Answer } from './answer.ts';
import type { Team } from './scenes/scene.ts';

export type ChatEvent = { type: string } & Record<string, unknown>;

/** Where an answer goes: a socket or an event stream. */
export interface Transport {
  send(event: ChatEvent): void;
  /** Text that breaks the protocol. */
  sendRaw(text: string): void;
  /** Ends properly, before its time. */
  close(code?: number): void;
  /** Ends without a word. */
  cut(): void;
  /** Aborted when nobody listens any more. */
  signal: AbortSignal;
}

/** Streams an answer at its pace, with the fault that was ordered for it. */
export async function streamAnswer(
  answer: Answer,
  transport: Transport,
  pace: Pace,
  fault?: Fault,
): Promise<void> {
  try {
    let ahead = fault;
    const passFault = async (sent: number) => {
      if (!ahead || sent < charsBeforeFault(ahead)) return true;
      const now = ahead;
      ahead = undefined;
      return applyFault(now, transport);
    };

    if (!(await passFault(0))) return;
    if (answer.team) await reportTeam(answer.team, transport, slowness(pace));

    const letters = Array.from(answer.text);
    const begun = performance.now();
    let sent = 0;
    for (let chunks = 0; sent < letters.length; chunks++) {
      const due = begun + (chunks * 1000) / pace.chunksPerSecond - performance.now();
      if (due > 1) await sleep(due, undefined, { signal: transport.signal });
      // Longer and shorter by turns, as words are.
      const length = Math.max(1, Math.round(pace.chunkLength * (0.5 + ((chunks * 7) % 11) / 10)));
      transport.send({ type: 'chat_chunk', chunk: letters.slice(sent, sent + length).join('') });
      sent += length;
      if (!(await passFault(sent))) return;
    }
    const { sources, confidence } = answer.extras;
    if (sources) transport.send({ type: 'sources', sources });
    if (confidence !== undefined) transport.send({ type: 'confidence', confidence });
    transport.send({ type: 'chat_complete', ...answer.extras });
  } catch (error) {
    if (!transport.signal.aborted) throw error;
  }
}

/** Whether the answer goes on afterwards. */
async function applyFault(fault: Fault, transport: Transport): Promise<boolean> {
  switch (fault.do) {
    case 'wait':
      await sleep(fault.seconds * 1000, undefined, { signal: transport.signal });
      return true;
    case 'garbage':
      transport.sendRaw('<html>502 Bad Gateway');
      return true;
    case 'hang':
      return false;
    case 'error':
      transport.send({
        type: 'error',
        message: fault.message ?? '专家服务内部错误',
        error: fault.error,
      });
      return false;
    case 'close':
      transport.close(fault.code);
      return false;
    case 'drop':
      // On a busy machine all chunks are written in one go, and a cut would take them along.
      for (let turn = 0; turn < 5; turn++) await sleep(10);
      transport.cut();
      return false;
    case 'refuse':
    case 'status':
      transport.cut();
      return false;
    case 'expire':
    default:
      return true;
  }
}

async function reportTeam(
  { mode, experts }: Team,
  transport: Transport,
  stretch: number,
): Promise<void> {
  transport.send({
    type: 'orchestration_start',
    mode,
    experts: experts.map(({ id, label }) => ({ id, label })),
  });
  const work = async ({ id, ms, error }: Team['experts'][number]) => {
    transport.send({ type: 'expert_start', expert_id: id });
    await sleep(ms * stretch, undefined, { signal: transport.signal });
    transport.send({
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
  transport.send({ type: 'orchestration_done', total_elapsed_ms: total });
}
