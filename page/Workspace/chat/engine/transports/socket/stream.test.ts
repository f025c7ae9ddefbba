/*
 * Plays the service on a fake WebSocket and checks how answers share a connection, when a quiet
 * one is given up, and how expert events reach the message. The ask helper adds a message, starts
 * the stream and opens the line if it is new; the test then speaks on that line and reads the
 * message from the store. Idle sockets outlive a single test, so the cleanup has to close them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeAgent } from '#page/service/agents.ts';
import { ChatMessageStore } from '#page/Workspace/chat/stores/message-store.ts';
import { openAnswer } from '../../answer.ts';
import { streamViaAgentSocket } from './stream.ts';

/** A line on which the test speaks for the service. */
class Line extends EventTarget {
  /**
   * The stub replaces the global, so code that compares with WebSocket.OPEN reads this value.
   */
  static readonly OPEN = 1;
  static readonly opened: Line[] = [];
  readyState = 0;
  readonly sent: Record<string, unknown>[] = [];

  constructor(readonly url: string) {
    super();
    Line.opened.push(this);
  }
  open(): void {
    this.readyState = Line.OPEN;
    this.dispatchEvent(new Event('open'));
  }
  send(text: string): void {
    this.sent.push(JSON.parse(text) as Record<string, unknown>);
  }
  say(event: object): void {
    this.dispatchEvent(new MessageEvent('message', { data: JSON.stringify(event) }));
  }
  /**
   * The state changes before the event goes out, so listeners already find the line closed.
   */
  close(): void {
    this.readyState = 3;
    this.dispatchEvent(new CloseEvent('close', { code: 1000 }));
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', Line);
  Line.opened.length = 0;
});
afterEach(() => {
  // Before the real timers return, as the close event stops heartbeats set on the fake clock. A
  // closed line is also no longer reused, so the next test starts with a new one.
  for (const line of Line.opened) line.close();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function ask(text: string, role = '律师', kind = 'legal' as const) {
  const id = ChatMessageStore.getState().addMessage({ role: 'assistant', content: '' });
  const done = streamViaAgentSocket(
    {
      agent: makeAgent(kind, 0, role, ''),
      text,
      conversationId: 'conv-1',
      memory: '',
      billing: { solutionId: 'law-firm', solutionRole: '', subAccountId: '' },
      isResume: false,
    },
    openAnswer(id, ''),
    new AbortController().signal,
  );
  // The newest line is the one in use as long as a test doesn't go back to an older one. A reused
  // line is already open and must not fire its open event again.
  const line = Line.opened.at(-1)!;
  if (line.readyState === 0) line.open();
  const message = () => ChatMessageStore.getState().messages.find((one) => one.id === id)!;
  return { done, line, message };
}

test('one socket serves an agent’s questions; another role has its own', async () => {
  const first = ask('一');
  expect(first.line.url).toMatch(/\/ws\/legal\/chat\?device_id=zidever_/);
  // The empty memory, role and sub-account don't appear in what is sent.
  expect(first.line.sent).toEqual([
    { query: '一', solution_id: 'law-firm', conversation_id: 'conv-1' },
  ]);
  first.line.say({ type: 'chunk', content: '答' });
  first.line.say({ type: 'confidence', value: 0 });
  const citation = [{ title: '依据', chunk_id: 7 }];
  first.line.say({ type: 'sources', sources: citation });
  // Empty sources and a null confidence at the end must not wipe out what came earlier, nor may
  // the confidence of 0 be taken for none.
  first.line.say({ type: 'done', sources: [], confidence: null });
  await first.done;
  expect(first.message()).toMatchObject({ content: '答', confidence: 0, sources: citation });

  // What the service still says about the first question belongs to nobody.
  first.line.say({ type: 'chunk', content: '迟到' });
  first.line.say({ type: 'pong' });
  // 11 seconds before the question and 5 after it make 16 since the last message. That is beyond
  // the 12 allowed, so the wait has to start anew with the question.
  await vi.advanceTimersByTimeAsync(11_000);
  const second = ask('二');
  await vi.advanceTimersByTimeAsync(5000);
  second.line.say({ type: 'chunk', content: '好' });
  second.line.say({ type: 'done', sources: [{ title: '其他' }], source_citation: citation });
  await second.done;
  expect(second.message()).toMatchObject({ content: '好', sources: citation });
  expect(first.message().content).toBe('答');
  expect(Line.opened).toHaveLength(1);

  // Nobody answers this one; the catch keeps its failure at cleanup from counting as an unhandled
  // rejection.
  void ask('三', '诉讼专家').done.catch(() => {});
  expect(Line.opened).toHaveLength(2);
});

test('a socket that has not answered its heartbeats is replaced before it is asked', async () => {
  const askShortly = async () => {
    const { done, line } = ask('在吗');
    line.say({ type: 'chunk', content: '在' });
    line.say({ type: 'done' });
    await done;
    return line;
  };
  const line = await askShortly();
  // Pongs 50 seconds apart stay below the 60 that make a line suspect, so after 250 seconds it is
  // still reused.
  for (let minute = 0; minute < 5; minute += 1) {
    await vi.advanceTimersByTimeAsync(50_000);
    line.say({ type: 'pong' });
  }
  expect(await askShortly()).toBe(line);
  // Eight hours without a pong: the line still counts as open by its state, and its silence alone
  // must get it replaced.
  await vi.advanceTimersByTimeAsync(8 * 3_600_000);
  expect(line.readyState).toBe(Line.OPEN);
  expect(await askShortly()).not.toBe(line);
  expect(line.readyState).not.toBe(Line.OPEN);
});

test('slow answers are waited for as long as something comes, silence is not', async () => {
  const { done, line, message } = ask('一');
  // Attached before the clock moves, so that the rejection finds a handler when it comes.
  const failed = expect(done).rejects.toThrow('WebSocket 超时');
  for (let said = 0; said < 4; said++) {
    line.say({ type: 'chat_chunk', chunk: '字' });
    await vi.advanceTimersByTimeAsync(11_000);
  }
  expect(message().content).toBe('字字字字');
  // Words come at 0, 11, 22 and 33 seconds. The clock stands at 44, and this last second completes
  // 12 of silence.
  await vi.advanceTimersByTimeAsync(1000);
  await failed;
  // Closed rather than kept for the next question, which might otherwise receive the late rest of
  // this answer.
  expect(line.readyState).toBe(3);
});

test('experts are followed by their ids, strangers ignored', () => {
  const { done, line, message } = ask('一');
  done.catch(() => {});
  const experts = [{ id: 'a', label: '税务' }, { id: 'b' }];
  // No team exists yet, so this event leaves no trace.
  line.say({ type: 'expert_start', expert_id: 'a' });
  expect(message().orchestration).toBeUndefined();
  line.say({ type: 'orchestration_start', experts });
  line.say({ type: 'expert_start', expert_id: 'b' });
  line.say({ type: 'expert_done', expert_id: 'a', elapsed_ms: 12 });
  // Matches no expert, so neither its status nor its error shows up below.
  line.say({ type: 'expert_error', expert_id: 'c', error: '?' });
  expect(message().orchestration).toEqual({
    active: true,
    mode: 'parallel',
    experts: [
      { id: 'a', label: '税务', status: 'done', elapsed_ms: 12 },
      { id: 'b', status: 'working' },
    ],
  });
});
