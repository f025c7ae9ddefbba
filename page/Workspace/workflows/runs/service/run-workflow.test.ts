/*
 * Runs whole workflows against a stubbed service and checks the requests sent, the updates told
 * and the final result. The first group covers the event stream: how events find their step, and
 * how a broken stream is resumed or given up. The second covers the fallback, in which steps are
 * asked for one after the other over several endpoints. `stream` builds the replies, `inTurn`
 * hands out one answer per request, and `ends` and `queries` reduce the recorded requests to what
 * a test compares. Long waits run on fake timers, which are reset after each test.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { SOLUTIONS, type WorkflowDefinition, type WorkflowStep } from '#page/solutions/index.ts';
import { signIn } from '#page/testing/open-panel.tsx';
import {
  deferred,
  noAnswer,
  noConnection,
  refusal,
  stubService,
  type SentRequest,
} from '#page/testing/stub-service.ts';
import type { StepListener } from '../records.ts';
import { runSolutionWorkflow } from './run-workflow.ts';

const lawyer = { agent: 'legal', expert: 'civil_lawyer' } as const;
/**
 * The differences matter: the first step has an id, the others get `step_1` and `step_2` from
 * their position. The first two share an expert, so that expert alone can't tell them apart, while
 * the third has one of its own.
 */
const STEPS: WorkflowStep[] = [
  { id: 'facts', label: '事实', ...lawyer },
  { label: '分析', ...lawyer },
  { label: '费用', agent: 'finance', expert: 'tax_consultant' },
];

function run(more: { steps?: WorkflowStep[]; signal?: AbortSignal; listener?: StepListener } = {}) {
  const workflow: WorkflowDefinition = {
    id: 'w',
    name: '流程',
    description: '',
    steps: more.steps ?? STEPS,
  };
  return runSolutionWorkflow({
    solutionId: 'law-firm',
    workflow,
    query: '问题',
    onStepUpdate: more.listener,
    signal: more.signal,
    clientRunId: 'run-1',
  });
}

const event = (type: string, fields: object = {}) =>
  `data: ${JSON.stringify({ type, ...fields })}\n\n`;
const done = (step: number, answer: string) => event('step_complete', { step, answer });

/** A stream of these chunks, which then closes, breaks, or says nothing more. */
const stream =
  (chunks: (string | Uint8Array)[], end: 'close' | 'break' | 'silence' = 'close') =>
  ({ signal }: SentRequest) => {
    // Copied for each request, since `shift` empties the list and the same route may be asked
    // again.
    const left = [...chunks];
    const body = new ReadableStream({
      pull(controller) {
        const chunk = left.shift();
        if (chunk)
          controller.enqueue(typeof chunk === 'string' ? new TextEncoder().encode(chunk) : chunk);
        else if (end === 'close') controller.close();
        else if (end === 'break') controller.error(noConnection);
        else signal?.addEventListener('abort', () => controller.error(signal.reason));
      },
    });
    return new Response(body);
  };

const ends = (sent: SentRequest[]) => sent.map(({ path }) => path.split('/').at(-1));
/**
 * Leaves out the first request, which is the stream's, and keeps the questions put to the experts.
 */
const queries = (sent: SentRequest[]) =>
  sent.slice(1).map(({ body }) => (body as { query: string }).query);
/**
 * Must match, to the line break, the question that a step gets when an earlier answer is passed
 * on.
 */
const after = (answer: string) => `问题\n\n[上一步分析结果]\n${answer}`;

/** Gives these answers, one for each request. */
const inTurn =
  (...answers: unknown[]) =>
  () =>
    answers.shift();

// The shared fields read this store, which is why `solution_id` turns up in the request body
// below.
beforeEach(() => useSolutionStore.setState({ solutionId: 'law-firm' }));
afterEach(() => void vi.useRealTimers());

describe('the stream', () => {
  // Every way to name a step, with noise between. The id `facts` wins over the wrong number 3, and
  // the name `step_done` wins over the type in its data, which is spread over two lines. The four
  // step errors must hit nothing: 0 and 4 are out of range, `step_1` is no declared id, and the
  // lawyer fits two steps. The blank report at the end must not replace the merged answers.
  const EVENTS = [
    event('step_start', { step_id: 'facts', step: 3 }),
    event('step_token', { step_id: 'facts', content: '甲𠮷' }),
    event('step_token', { step: 1, content: '乙' }),
    `event: step_done\ndata:{"type":"step_start",\ndata: "step":1,"duration_ms":7}\n\n`,
    'data: <html>\n\ndata: [1]\n\n: alive\n\n',
    ...[{ step: 0 }, { step: 4 }, { step_id: 'step_1' }, lawyer].map((about) =>
      event('step_error', about),
    ),
    event('step_complete', { step_id: 'step_1', step: 2, text: '丙' }),
    event('step_complete', { agent: 'finance', expert: 'tax_consultant', answer: '丁' }),
    event('complete', { merged_answer: ' ' }),
  ].join('');

  // Single bytes cut through the characters, 𠮷 alone taking four, and between CR and LF. Decoder
  // and parser must therefore keep their state from chunk to chunk.
  test.each([
    ['in one piece', [EVENTS]],
    [
      'byte by byte with CRLF',
      [...new TextEncoder().encode(EVENTS.replaceAll('\n', '\r\n'))].map((byte) =>
        Uint8Array.of(byte),
      ),
    ],
  ])('is followed %s', async (_how, chunks) => {
    const sent = stubService({ '*': stream(chunks) });
    const told: string[] = [];
    const result = await run({
      listener: ({ stepId, status, answer = '' }) => told.push(`${stepId} ${status} ${answer}`),
    });
    expect(result).toMatchObject({
      success: true,
      mode: 'sequential',
      mergedAnswer: '甲𠮷乙\n\n---\n\n丙\n\n---\n\n丁',
      steps: [{ durationMs: 7 }, { stepId: 'step_1' }, { expert: 'finance.tax_consultant' }],
    });
    // Six updates in all, so the unmatched events and the noise told the listener nothing. The
    // finished first step keeps the text gathered from its tokens, as its last event brought none.
    expect(told).toEqual([
      'facts running ',
      'facts running 甲𠮷',
      'facts running 甲𠮷乙',
      'facts done 甲𠮷乙',
      'step_1 done 丙',
      'step_2 done 丁',
    ]);
    expect(sent.map(({ body }) => body)).toEqual([
      { query: '问题', params: {}, client_run_id: 'run-1', solution_id: 'law-firm' },
    ]);
  });

  test('may begin late, and leave the start of a step out', async () => {
    vi.useFakeTimers();
    const answer = deferred();
    stubService({ '*': answer.promise });
    const told: string[] = [];
    const running = run({ listener: ({ status }) => told.push(status) });
    await vi.advanceTimersByTimeAsync(130_000);
    // The reply comes after 130 s and holds one token, with no start before it. The token itself
    // must set the step running, or it would later count as never begun.
    answer.resolve(new Response(event('step_token', { step: 1, content: '甲' })));
    const { steps } = await running;
    expect(told[0]).toBe('running');
    expect(steps[0]?.error?.text).toBe('步骤超时或网络中断，未完成');
  });

  test('"[DONE]" ends its chunk, and a break after the last step loses no report', async () => {
    const report = (merged_answer: string) => event('complete', { merged_answer });
    // The wrong answer 错 shares a chunk with "[DONE]" and is skipped; the next chunk is read
    // again. All steps are done before the break, so the report that came with them still counts.
    const chunks = [
      `${done(1, '甲')}data: [DONE]\n\n${done(1, '错')}`,
      done(2, '乙') + done(3, '丙') + report('报告'),
    ];
    stubService({ '*': stream(chunks, 'break') });
    expect(await run()).toMatchObject({
      success: true,
      mergedAnswer: '报告',
      steps: [{ answer: '甲' }, {}, {}],
    });
  });

  test.each([
    ['closes', [], 'close'],
    ['breaks', [], 'break'],
    ['falls silent', [], 'silence'],
    ['sends an error', [event('error', { message: '过载' }), done(2, '太迟')], 'silence'],
    ['reports a failed step', [event('step_done', { step: 2, success: false })], 'close'],
  ] as const)('that %s after a step is resumed behind it', async (_how, more, end) => {
    vi.useFakeTimers();
    // The first request to an expert is for step 2 and is refused, the second is for step 3. A 429
    // ends the step at once, without a try at its other endpoints.
    const sent = stubService({
      '*/stream': stream([done(1, '甲'), event('step_start', { step: 2 }), ...more], end),
      '*/ask': inTurn(refusal(429), { content: '丙' }),
    });
    const running = run();
    await vi.advanceTimersByTimeAsync(120_000);
    const { steps, ...result } = await running;
    // Step 3 also gets 甲: step 2 has no answer, and a resumed run looks back to the nearest one
    // there is.
    expect(queries(sent)).toEqual([after('甲'), after('甲')]);
    expect(steps.map(({ error }) => error?.kind)).toEqual([undefined, 'quota', undefined]);
    // The stream's own error is dropped once the steps have been resumed; what went wrong is then
    // told by the steps.
    expect(result).toMatchObject({
      success: false,
      error: undefined,
      mergedAnswer: '甲\n\n---\n\n丙',
    });
  });

  test.each([
    [[], 'close', undefined],
    [[event('error')], 'close', { kind: 'failed', text: '工作流执行失败' }],
    [[], 'silence', { kind: 'timeout', text: '连接超时或已取消' }],
  ] as const)(
    'that ends without a finished step is the end of the run: %j %s',
    async (more, end, error) => {
      vi.useFakeTimers();
      const sent = stubService({ '*': stream([event('step_start', { step: 1 }), ...more], end) });
      const running = run();
      await vi.advanceTimersByTimeAsync(120_000);
      expect(await running).toMatchObject({
        success: false,
        error,
        steps: [
          { error: { kind: 'timeout', text: '步骤超时或网络中断，未完成' } },
          { error: { kind: 'notRun', text: '未执行（前置步骤失败或连接中断）' } },
          {},
        ],
      });
      // The service had taken the run on and no step was done, so nothing is asked a second time.
      expect(sent).toHaveLength(1);
    },
  );
});

describe('step by step', () => {
  test.each([
    ['is refused', refusal(503)],
    ['breaks before a step is done', stream([event('step_start', { step: 1 })], 'break')],
  ])('when the stream %s; a step is given only the answer just before it', async (_how, answer) => {
    const sent = stubService({
      '*/stream': answer,
      '*/ask': inTurn({ answer: '甲' }, refusal(403), { text: '丙' }),
    });
    expect((await run()).mergedAnswer).toBe('甲\n\n---\n\n丙');
    // In contrast to a resumed run, step 3 gets the bare question, because the step just before it
    // failed and 甲 lies one further back.
    expect(queries(sent)).toEqual(['问题', after('甲'), '问题']);
    expect(sent[1]?.body).toMatchObject({
      expert_hint: 'legal.civil_lawyer',
      client_run_id: 'run-1',
    });
  });

  // A reply with `success: false` holds a reason in `answer`, which must not pass for an answer.
  const quota = { success: false, answer: '额度不足' };
  // As many replies as endpoints that should be asked. A 404, a 500, an empty reply, a lost
  // connection and a timeout lead on to the next endpoint; a 429 stops there. If all fail, a
  // stated reason is shown before the general text.
  test.each([
    [[refusal(404), { answer: '甲' }], { answer: '甲' }],
    [[{}, refusal(500), { total: 3 }], { answer: '{"total":3}' }],
    [[noConnection, new Response('<html>'), { text: '甲' }], { answer: '甲' }],
    [[noAnswer, noAnswer, { text: '甲' }], { answer: '甲' }],
    [
      [quota, refusal(404), { error: '额度不足' }],
      { status: 'error', error: { kind: 'refused', text: '额度不足' } },
    ],
    [[{}, refusal(404), refusal(503)], { status: 'error', error: { text: '所有端点均不可用' } }],
    [[refusal(429)], { status: 'error', error: { kind: 'quota' } }],
    [
      [refusal(429, '本月额度已用完')],
      { status: 'error', error: { kind: 'refused', text: '本月额度已用完' } },
    ],
  ])('one endpoint after the other: %#', async (answers, step) => {
    vi.useFakeTimers();
    const sent = stubService({ '*/stream': noConnection, '*': inTurn(...answers) });
    const running = run({ steps: STEPS.slice(0, 1) });
    await vi.advanceTimersByTimeAsync(240_000);
    expect((await running).steps).toMatchObject([{ status: 'done', ...step }]);
    // One name for the stream and one for each reply in the row: three replies must have reached
    // `chat`, a single one just `ask`.
    expect(ends(sent)).toEqual(['stream', 'ask', 'consult', 'chat'].slice(0, answers.length + 1));
  });

  // The limit of 900 s lies between the two rows. In the second the answer comes too late, and the
  // step ends without trying another endpoint.
  test.each([
    [600, 'done'],
    [1000, 'error'],
  ])('who can cancel lets an expert work for 15 minutes: %s s', async (seconds, status) => {
    vi.useFakeTimers();
    const answer = deferred();
    const sent = stubService({ '*/stream': noConnection, '*': answer.promise });
    const running = run({ steps: STEPS.slice(0, 1), signal: new AbortController().signal });
    await vi.advanceTimersByTimeAsync(seconds * 1000);
    answer.resolve({ answer: '甲' });
    expect((await running).steps).toMatchObject([{ status }]);
    expect(ends(sent), 'asked once').toEqual(['stream', 'ask']);
  });

  test.each([
    ['no connection', noConnection],
    ['a stream that ends early', stream([done(1, '甲')])],
    ['a stream that ends at the step', stream([done(1, '甲'), event('step_start', { step: 2 })])],
  ] as const)('after %s, a person only checks what an expert can draft', async (_how, answer) => {
    stubService({ '*/stream': answer, '*/ask': { answer: '甲' } });
    // The step without an agent stops the run. The one behind it goes back to `pending`, even
    // where the ended stream had marked it as not run.
    const person = { status: 'error', error: { kind: 'person' } };
    expect(await run({ steps: STEPS.with(1, { label: '签字' }) })).toMatchObject({
      success: false,
      mergedAnswer: '甲',
      steps: [{ status: 'done' }, person, { status: 'pending' }],
    });
    const drafted = { label: '签字', ...lawyer, mode: 'human_in_loop' } as const;
    // The expert's draft leaves the step `waiting` for the person. That counts as done here, so
    // the last step is asked and the run succeeds.
    expect(await run({ steps: STEPS.with(1, drafted) })).toMatchObject({
      success: true,
      steps: [{ status: 'done' }, { status: 'waiting', answer: '甲' }, { status: 'done' }],
    });
  });

  test('a cancellation is thrown, and nothing more is asked', async () => {
    const cancel = new AbortController();
    const sent = stubService({
      '*/stream': noConnection,
      '*': () => {
        // Delayed so that the abort meets a request already under way.
        setTimeout(() => cancel.abort());
        return noAnswer;
      },
    });
    await expect(run({ signal: cancel.signal })).rejects.toMatchObject({ name: 'AbortError' });
    // Neither `consult` nor the later steps were tried after the abort.
    expect(ends(sent)).toEqual(['stream', 'ask']);
  });
});

test('the local service streams every workflow, also after the token has expired', async () => {
  await signIn();
  // Set after signing in, so the runs start with a token that no longer holds.
  useAuthStore.setState({ token: 'expired' });
  const sent = stubService();
  for (const { id, workflows } of SOLUTIONS) {
    const runs = workflows.map(async (workflow) => {
      const { success, steps } = await runSolutionWorkflow({
        solutionId: id,
        workflow,
        query: '问题',
      });
      expect(success).toBe(true);
      // The first line of an answer names its step, which shows that the answers landed in the
      // right records.
      expect(steps.map(({ answer }) => answer?.split('\n')[0])).toEqual(
        workflow.steps.map(({ label }) => `## ${label}`),
      );
    });
    await Promise.all(runs);
  }
  // An `ask` would mean that a stream had failed and its steps were asked for singly.
  expect(ends(sent)).not.toContain('ask');
}, 120_000);
