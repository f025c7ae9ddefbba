// @vitest-environment happy-dom
import {
  afterAll,
  afterEach,
  beforeAll,
  beforeEach,
  describe,
  expect,
  onTestFinished,
  test,
  vi,
} from 'vitest';
import type { Fault } from '#local-service/core/faults.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { ALL_QUESTIONS } from '#main/intelligence/offline/calculation/questions.ts';
import { startBackEnd } from './back-end.ts';

// The page's conversation without its screen, joined to the back end's database and, over real sockets, to the service.

let service: RunningService;
/**
 * Both types are taken from the functions that make the values, so a change to what openPage
 * returns reaches the tests by itself.
 */
let backEnd: Awaited<ReturnType<typeof startBackEnd>>;
let page: Awaited<ReturnType<typeof openPage>>;

/** The page learns where the service is before its modules are read. */
async function openPage() {
  // The imports are dynamic because static ones would be evaluated before beforeAll has run, too
  // early for the stubbed globals.
  const [send, messages, conversations, auth, solutions, solution, connectivity, running] =
    await Promise.all([
      import('#page/Workspace/chat/engine/send.ts'),
      import('#page/Workspace/chat/stores/message-store.ts'),
      import('#page/Workspace/chat/stores/conversation-store.ts'),
      import('#page/service/sign-in/auth-store.ts'),
      import('#page/solutions/index.ts'),
      import('#page/session/solution-store.ts'),
      import('#page/session/connectivity.ts'),
      import('#page/Workspace/chat/stores/running.ts'),
    ]);
  // One flat object lets the tests write page.name. Should two modules export the same name, the
  // one spread later would win without a word.
  return {
    ...send,
    ...messages,
    ...conversations,
    ...auth,
    ...solutions,
    ...solution,
    ...connectivity,
    ...running,
  };
}

beforeAll(async () => {
  service = await startService({ pace: { chunksPerSecond: 1000, chunkLength: 12 } });
  backEnd = await startBackEnd();
  vi.stubGlobal('zideverService', service.origin);
  vi.stubGlobal('zideverBridge', backEnd.bridge);
  // The window without a screen knows of no pauses.
  vi.stubGlobal('requestIdleCallback', (run: () => void) => setTimeout(run));
  // Has to follow the three stubs: a module is evaluated once, at its first import, so whatever it
  // takes from the globals at that moment stays.
  page = await openPage();
});
afterAll(async () => {
  await service.close();
  backEnd.stop();
});
// Service, page and database live on through the whole file, so what one test leaves behind is
// undone here: faults with many repeats, the signed-in user, the solution and the offline mode.
// The database is not emptied, which is why tests look rows up by conversation or take just the
// newest. The faults are cleared before the login, which would otherwise run into them.
beforeEach(async () => {
  // Failed requests and the back end's log are no news here.
  for (const level of ['log', 'error'] as const) vi.spyOn(console, level).mockReturnValue();
  service.faults.clear();
  page.useAuthStore.getState().logout();
  await page.useAuthStore.getState().login('demo@kiv.example', 'secret12');
  page.useSolutionStore.getState().setSolution('law-firm');
  page.useConnectivityStore.setState({ mode: 'online' });
});

/**
 * The expected amount fits three and a half years counted as four, with one month's pay for each,
 * doubled: 9,000 × 4 × 2 = 72,000.
 */
const QUESTION = '工作三年半被口头辞退，月薪 9000，能赔多少？';
/**
 * Anchored at both ends, and the s flag lets the dots cross line breaks. An answer that lacks its
 * closing sentence fails, and so does one with a line put before it or a warning after it.
 */
const WHOLE = /^\*\*以下是一个固定的示例.*违法解除的赔偿金是 ¥72,000\.00.*不构成专业意见。$/s;

type Options = Parameters<typeof page.sendChatMessage>[3];
/**
 * The solution is read at the moment of the call, so a test that changes it first asks in the new
 * one. The promise may be left unawaited to act while the answer is still arriving.
 */
const ask = (question = QUESTION, options?: Options): Promise<void> =>
  page.sendChatMessage(
    question,
    page.useSolutionStore.getState().currentSolution()!,
    undefined,
    options,
  );

/**
 * These read the store anew at each call. A value kept from an earlier call would not change, and
 * polling it would wait for nothing.
 */
const shown = () => page.ChatMessageStore.getState().messages;
const texts = (): string[] => shown().map(({ content }) => content);
const isLocked = (): boolean => page.ChatMessageStore.getState().isLoading;
/**
 * Null while no conversation has begun. As a default argument below it is evaluated at the call,
 * so a test that moves on to another conversation has to keep the id beforehand.
 */
const current = () => page.ConversationStore.getState().currentConversationId;

/** What the database holds of a conversation. */
const stored = (id = current()): { role: string; content: string }[] =>
  backEnd.rows(`SELECT role, content FROM messages WHERE conversation_id = '${id}' ORDER BY rowid`);

/**
 * One entry per message in the order of insertion: null for a message that was not cut off,
 * otherwise a text that contains the reason.
 */
const cutOffs = (id = current()): unknown[] =>
  backEnd
    .rows<{ cut_off: unknown }>(
      `SELECT cut_off FROM messages WHERE conversation_id = '${id}' ORDER BY rowid`,
    )
    .map(({ cut_off }) => cut_off);

/** The end of every test: nothing is left running, and what is seen is what is stored, once. */
async function expectSettled(): Promise<void> {
  expect(isLocked()).toBe(false);
  expect(shown().filter(({ streaming }) => streaming)).toEqual([]);
  // Storing may lag behind the screen, hence the waiting. Whole lists are compared, so a message
  // that was stored twice or in another order fails too.
  await vi.waitFor(() => expect(stored().map(({ content }) => content)).toEqual(texts()));
}

/** Whoever would wait for more than ten seconds waits a twentieth of the time. */
function hurry() {
  // The real function is kept before the spy replaces it; calling the global one from within the
  // mock would call the mock again, without end.
  const { setTimeout } = globalThis;
  // A wait of 12,000 ms becomes 600, while one of exactly 10,000 stays as it is. Timers set before
  // this call keep their length, so it has to come before the question.
  return vi
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation((run, ms = 0) => setTimeout(run, ms > 10_000 ? ms / 20 : ms));
}
// Takes back the console spies and the hurried timer. The globals stubbed in beforeAll are not
// spies and stay for the next test.
afterEach(() => vi.restoreAllMocks());

test('a question goes to the right expert; the answer is stored, scored and found after a restart', async () => {
  page.useSolutionStore.getState().setSolution('smb-operations');
  const solution = page.useSolutionStore.getState().currentSolution()!;
  const legal = solution.agents.findIndex(({ id }) => id === 'legal');
  // Starts with finance on purpose: only from another expert does the way to the legal one show as
  // a switch.
  page.useSolutionStore
    .getState()
    .switchAgent(solution.agents.findIndex(({ id }) => id === 'finance'));
  // Makes the question 44 characters long, 24 and 20, so that its title has to be cut at 30.
  const question = `${QUESTION}${'！'.repeat(20)}`;
  const asker = new AbortController();
  // Not awaited, because the next lines check what the call has put into the store before it first
  // gives way.
  const asking = ask(question, { signal: asker.signal });
  // Question and answer stand there at once, and the composer waits.
  expect(shown()).toMatchObject([{ content: question }, { streaming: true }]);
  expect(isLocked()).toBe(true);
  await asking;
  // Too late to give up: what is stored stays stored once.
  asker.abort();

  const role = solution.agents[legal]!.role;
  expect(page.useSolutionStore.getState().currentAgentIndex).toBe(legal);
  const answer = shown()[1]!;
  // The empty object asks for a third expert in whatever state; toMatchObject compares the length
  // of arrays as well.
  expect(answer).toMatchObject({
    agentRole: role,
    confidence: 0.94,
    orchestration: { active: false, experts: [{ status: 'done' }, { status: 'done' }, {}] },
    workflowSuggestion: { confidence: 'high' },
  });
  // The line about the transfer stands before the answer, so WHOLE with its anchor at the start
  // would not match here.
  expect(answer.content).toContain(`> 已为你转接 **${role}**\n\n**`);
  await expectSettled();
  const feedback =
    'SELECT agent_role, feedback_type, to_agent FROM expert_feedback ORDER BY id DESC';
  // Newest first: the score is written after the switch, so it comes out on top. The slice leaves
  // out whatever older rows there are.
  expect(backEnd.rows(feedback).slice(0, 2)).toEqual([
    { agent_role: role, feedback_type: 'positive', to_agent: null },
    { agent_role: expect.any(String) as string, feedback_type: 'switch', to_agent: role },
  ]);

  await backEnd.restart();
  const id = current()!;
  // Empties the page, so that what is seen after resuming has to be loaded and is not left over
  // from before.
  page.ConversationStore.getState().startNewConversation();
  await page.ConversationStore.getState().loadConversations('smb-operations');
  // The list must have exactly this one entry, which holds because no earlier test asks anything
  // under this solution. The title is the question's 24 characters with six of the twenty marks,
  // then the ellipsis.
  expect(page.ConversationStore.getState().conversations).toMatchObject([
    { id, title: `${question.slice(0, 30)}…` },
  ]);
  await page.ConversationStore.getState().resumeConversation(id);
  // The message's own role is renamed, since role already holds the name of the expert.
  const { role: who, content, sources, agentRole } = answer;
  expect(shown()).toMatchObject([
    { content: question },
    { role: who, content, sources, agentRole },
  ]);
});

describe('a fault on the socket', () => {
  const LEGAL = '/ws/legal/chat';
  // The faults differ in when they strike: before any text has come, or after some 60 characters.
  // In the second case the page already shows a piece, which the answer from the other way must
  // not repeat.
  test.each<[string, Fault]>([
    ['refused', { do: 'refuse' }],
    ['refused with a status', { do: 'status', status: 503 }],
    ['closed before the first word', { do: 'close' }],
    ['cut in mid-answer', { do: 'drop', after: 60 }],
    ['closed in mid-answer because of an error', { do: 'close', code: 1011, after: 60 }],
    ['an error in mid-answer', { do: 'error', after: 60 }],
    ['silent for twelve seconds', { do: 'hang', after: 60 }],
    ['an expired token', { do: 'expire' }],
  ])('%s: another way brings the whole answer, once', async (_name, fault) => {
    service.faults.add({ match: LEGAL, ...fault });
    const hurried = fault.do === 'hang' ? hurry() : undefined;
    await ask();
    hurried?.mockRestore();
    // A fault without a number of times is spent by one hit. The empty list proves that it struck;
    // without this the test would also pass if the question had never used the socket.
    expect(service.faults.list()).toEqual([]);
    expect(texts()[1]).toMatch(WHOLE);
    // The whole answer names the amount twice, which makes three pieces. An answer appended to
    // itself would still match WHOLE, but would give more.
    expect(texts()[1]!.split('¥72,000.00')).toHaveLength(3);
    await expectSettled();
    // The next question finds a socket that works.
    service.faults.add({ match: '/api/*', do: 'refuse', times: 9 });
    // With the HTTP endpoints refusing, they can't stand in for a socket that the fault has left
    // unusable.
    await ask('谢谢');
    expect(texts()[3]).toMatch(/^不客气/);
  });

  test('what the service ends early is half an answer; what is no event is shown as it came', async () => {
    // The same close with code 1011 stands in the table above and leads to another way. Without a
    // code the end counts as the service's own decision, and the piece is kept as it is.
    service.faults.add({ match: LEGAL, do: 'close', after: 60 });
    await ask();
    // The fault asks for 60 characters, but the text comes in chunks, so the length is given some
    // room upwards.
    expect(texts()[1]!.length).toBeGreaterThan(59);
    expect(texts()[1]!.length).toBeLessThan(100);
    // The mark holds the place where the text stops, here its very end, and who ended it.
    expect(shown()[1]!.cutOff).toEqual({ at: texts()[1]!.length, why: 'service' });
    service.faults.add({ match: LEGAL, do: 'garbage', after: 60 });
    await ask();
    // Index 3 is the second answer, as questions and answers take turns: 0 and 2 are questions, 1
    // and 3 answers.
    expect(texts()[3]).toContain('<html>502 Bad Gateway');
    await expectSettled();
  });
});

describe('without a socket', () => {
  const API = '/api/legal';
  // Runs after the outer beforeEach, which clears the faults; the other way round this one would
  // be lost. The high number covers repeated attempts to connect.
  beforeEach(() => service.faults.add({ match: '/ws/*', do: 'refuse', times: 99 }));

  // The position of a fault in its list decides which endpoint it hits, and endpoints beyond the
  // list answer normally. In the third case the first refuses, the second gives 500 and the third
  // brings the answer. With the used-up quota the reason shown is that of the first 402, not of
  // the 404 that comes last.
  test.each<[string, Fault[], RegExp]>([
    ['the first endpoint answers', [], WHOLE],
    ['the second one does', [{ do: 'status', status: 404 }], WHOLE],
    ['only the last one does', [{ do: 'refuse' }, { do: 'status', status: 500 }], WHOLE],
    ['the token has expired', [{ do: 'expire' }], WHOLE],
    ['text that is no event', [{ do: 'garbage', after: 60 }], /^.+<html>502 Bad Gateway.+。$/s],
    [
      'an error in mid-answer',
      [{ do: 'error', after: 60, message: '模型超载' }],
      /^\*\*以下.+---\n\n⚠️ .+未能回答：模型超载\n\n您的问题/s,
    ],
    [
      'a quota that is used up',
      [
        { do: 'status', status: 402, detail: '本月额度已用完' },
        { do: 'status', status: 402 },
        { do: 'status', status: 404, detail: '接口不存在' },
      ],
      /^⚠️ .+未能回答：本月额度已用完\n\n您的问题已保留/,
    ],
    ['cut in mid-answer', [{ do: 'drop', after: 60 }], /^\*\*以下.+---\n\n⚠️ 连接.+失败：/s],
    ['accepted, never answered', [{ do: 'hang' }], /^⚠️ 连接.+：服务响应超时/],
  ])('%s', async (_name, faults, expected) => {
    for (const [index, fault] of faults.entries()) {
      service.faults.add({
        match: API + ['/consult', '/secretary/chat', '/chat'][index],
        ...fault,
      });
    }
    // Left in place until afterEach restores it. Without it this case would sit out the page's
    // full time limit.
    if (faults.some((fault) => fault.do === 'hang')) hurry();
    await ask();
    expect(texts()[1]).toMatch(expected);
    await expectSettled();
  });

  test('whoever was refused is not told to go online', async () => {
    service.faults.add({ match: `${API}/*`, do: 'status', status: 403, detail: '套餐不含此专家' });
    // One 403 and two 404s make a refusal for each of the three endpoints. The 403 is the one with
    // a reason for the user, so its detail has to win.
    service.faults.add({ match: `${API}/*`, do: 'status', status: 404, times: 2 });
    await ask('劳动合同纠纷怎么处理');
    // Without the s flag the dots stop at a line break, so no further paragraph, such as advice
    // about the network, may follow.
    expect(texts()[1]).toMatch(/^⚠️ .+未能回答：套餐不含此专家\n\n您的问题已保留.+。$/);
  });

  test('without any service the reason is told, and what this computer knows itself', async () => {
    // The first pattern covers /consult and /chat, the next one /secretary/chat, so none of the
    // three endpoints is left.
    service.faults.add({ match: '/api/*/c*', do: 'refuse', times: 99 });
    service.faults.add({ match: '/api/*/secretary/*', do: 'refuse', times: 99 });
    await ask('月薪 20000 要交多少个税？');
    // Three questions, three outcomes: the tax one gets the reason and a local calculation below
    // it, the weather one just the reason, and the request to remember is carried out here without
    // any warning.
    expect(texts()[1]).toMatch(
      /^⚠️ 连接.+失败：所有 HTTP 端点均不可用\n\n请检查网络连接，或使用本地计算功能。\n\n---\n\n> 🔢 \*\*离线计算/,
    );
    await ask('今天天气怎么样？');
    expect(texts()[3]).toMatch(/或使用本地计算功能。$/);
    await ask('记住：我们公司在苏州');
    expect(texts()[5]).toMatch(/^> 📝 \*\*本机记忆\*\*\n\n已在本机记住：\n\n- 所在地：苏州$/);
    // A failed answer must not be scored. Rows about a switch may exist, because the expert is
    // chosen before the sending fails.
    expect(
      backEnd.rows(
        "SELECT id FROM expert_feedback WHERE query_text LIKE '%个税%' AND feedback_type <> 'switch'",
      ),
    ).toEqual([]);
    await expectSettled();
  });

  test('a sign-in that can not be renewed is said to be over', async () => {
    service.faults.add({ match: `${API}/consult`, do: 'expire' });
    // The expired token alone would be renewed, as the table above shows; only the failing renewal
    // makes the sign-in end.
    service.faults.add({ match: '/api/v1/users/refresh', do: 'status', status: 502 });
    await ask();
    expect(texts()[1]).toMatch(/^## 🔐 登录已过期\n\n您的登录会话已过期，请\*\*退出后重新登录\*\*/);
    await expectSettled();
  });
});

describe('in mid-answer the user', () => {
  // Starts a question and returns once more than 30 characters of the answer are there, with the
  // rest still to come.
  const beginning = async (question = QUESTION): Promise<{ asking: Promise<void>; id: string }> => {
    const asking = ask(question);
    await vi.waitFor(() => expect(texts().at(-1)!.length).toBeGreaterThan(30), 5000);
    // The promise is wrapped in an object because an async function that returned it bare would
    // wait for the answer's end. The id is taken now, since the tests go on to leave the
    // conversation.
    return { asking, id: current()! };
  };
  const conversations = () => page.ConversationStore.getState();

  const whole = { role: 'assistant', content: expect.stringMatching(WHOLE) as string };
  // Says no more than that the text is not the whole answer; how far it got depends on timing.
  const half = {
    role: 'assistant',
    content: expect.not.stringMatching(WHOLE) as string,
  };
  const asked = { role: 'user', content: QUESTION };

  test.each<[string, () => unknown]>([
    ['begins a new conversation', () => conversations().startNewConversation()],
    ['changes the solution', () => page.useSolutionStore.getState().setSolution('smb-operations')],
  ])('%s: the answer ends in its own one', async (_name, leave) => {
    const { asking, id } = await beginning();
    leave();
    // Checked without an await in between: leaving frees the composer and empties the page at
    // once, though the answer goes on in the background.
    expect([isLocked(), texts(), current()]).toEqual([false, [], null]);
    await asking;
    expect(texts()).toEqual([]);
    await vi.waitFor(() => expect(stored(id)).toEqual([asked, whole]));
    // Looking elsewhere is no interruption, so neither message carries a mark.
    expect(cutOffs(id)).toEqual([null, null]);
  });

  test('signs out: what there is of the answer is kept, and marked', async () => {
    const { asking, id } = await beginning();
    page.useAuthStore.getState().logout();
    expect([isLocked(), texts(), current()]).toEqual([false, [], null]);
    await asking;
    await vi.waitFor(() => expect(stored(id)).toEqual([asked, half]));
    // Unlike leaving the conversation, signing out stops the answer, and the reason is stored with
    // the piece.
    expect(cutOffs(id)).toEqual([null, expect.stringContaining('sign-out')]);
  });

  test('asks the same expert elsewhere: both answers arrive whole, each in its own, live on coming back', async () => {
    await ask('谢谢');
    const first = current()!;
    conversations().startNewConversation();
    const { asking, id } = await beginning();
    await conversations().resumeConversation(first);
    const before = texts();
    expect(before).toEqual(['谢谢', expect.stringMatching(/^不客气/)]);
    // Asked while the other conversation still waits for the same expert, so two answers are under
    // way at once.
    const next = ask(`${QUESTION}谢谢`);
    expect(isLocked()).toBe(true);

    await conversations().resumeConversation(id);
    expect(isLocked()).toBe(true);
    expect(shown()).toMatchObject([asked, { streaming: true }]);
    // Growth from here on shows that the page follows the running answer and does not merely show
    // a copy from the moment of return.
    const sofar = texts()[1]!.length;
    await vi.waitFor(() => expect(texts()[1]!.length).toBeGreaterThan(sofar));
    await asking;
    expect(shown()[1]).toMatchObject({ ...whole, confidence: 0.94, streaming: false });
    await expectSettled();

    await next;
    await conversations().resumeConversation(first);
    // This answer begins and ends differently from WHOLE, so a mix-up of the two conversations
    // would be noticed.
    expect(texts()).toEqual([
      ...before,
      `${QUESTION}谢谢`,
      expect.stringMatching(/^\*\*经济补偿金计算结果.*没有经过在线专家。$/s),
    ]);
    await expectSettled();
  });

  test('looks elsewhere: nothing is done by itself for an answer that nobody sees', async () => {
    const asking = ask('复制：收到，马上处理');
    // The id is there as soon as ask has been called, so it can be read before the conversation is
    // left.
    const id = current()!;
    conversations().startNewConversation();
    await asking;
    await conversations().resumeConversation(id);
    expect(shown()[1]).toMatchObject({ localActions: [{ type: 'clipboard_write' }] });
    // The action came with the answer but has no status, so it was not carried out while the user
    // was away.
    expect(shown()[1]!.localActionStatus).toBe(undefined);
  });

  test('deletes the conversation: nothing of it comes back', async () => {
    const { asking, id } = await beginning();
    await conversations().deleteConversation(id);
    await asking;
    // Another full round gives late writes of the deleted answer time to arrive before the
    // database is searched for them.
    await ask('谢谢');
    await expectSettled();
    expect(stored(id)).toEqual([]);
    expect(backEnd.rows(`SELECT id FROM conversations WHERE id = '${id}'`)).toEqual([]);
  });

  test('asks something else: the half answer stays, the new one is whole', async () => {
    const { asking } = await beginning();
    const next = ask('谢谢');
    await asking;
    // The first one's end doesn't free the composer for a third.
    expect(isLocked()).toBe(true);
    await next;
    expect(shown().map(({ role }) => role)).toEqual(['user', 'assistant', 'user', 'assistant']);
    expect(texts()[1]).toMatch(/^\*\*以下/);
    expect(texts()[1]).not.toMatch(WHOLE);
    expect(texts()[3]).toMatch(/^不客气/);
    await expectSettled();
    const { cutOff } = shown()[1]!;
    // The new question ended the old answer, and the mark says so.
    expect(cutOff).toEqual({ at: texts()[1]!.length, why: 'question' });
    const id = current()!;
    conversations().startNewConversation();
    await conversations().resumeConversation(id);
    // Resuming reads the messages anew, so this shows that the mark survives storing and comes
    // back on the half answer alone.
    expect(shown().map((message) => message.cutOff)).toEqual([
      undefined,
      cutOff,
      undefined,
      undefined,
    ]);
  });

  test('closes the window: what there is of all answers is stored, and marked', async () => {
    // At 40 chunks a second instead of 1000 both answers are still running when they are stopped.
    // The service is shared, so the old pace is set again even if the test fails.
    service.pace.chunksPerSecond = 40;
    onTestFinished(() => void (service.pace.chunksPerSecond = 1000));
    const asking = ask();
    const first = current()!;
    conversations().startNewConversation();
    const second = await beginning();
    // One answer runs in the background and one on the page; stopping has to reach both.
    page.stopAllAnswers('closed');
    await Promise.all([asking, second.asking]);
    for (const id of [first, second.id]) {
      await vi.waitFor(() => expect(stored(id)).toEqual([asked, half]));
      expect(cutOffs(id)).toEqual([null, expect.stringContaining('closed')]);
    }
  });
});

test('without a network this computer answers, and nothing is uploaded', async () => {
  page.useConnectivityStore.setState({ mode: 'offline' });
  // Added after the login of beforeEach, which needs the network. A single request would spend it,
  // so finding it still listed at the end proves that nothing was sent.
  service.faults.add({ match: '*', do: 'refuse' });
  await ask('月薪 20000 要交多少个税？\n\n📎 a.pdf', {
    files: [{ name: 'a.pdf', type: '', file: new File([''], 'a.pdf') }],
  });
  expect(texts()[1]).toMatch(/^> 🔢 \*\*离线计算\*\* — 本地精确计算引擎\n\n/);
  expect(texts()[1]).toContain('附件没有读取');
  // 20,000 × 12 less the yearly allowance of 60,000 leaves 180,000; 20 % of that less 16,920 is
  // 19,080.
  expect(texts()[1]).toContain('- **全年应纳税额**：¥19,080.00');
  expect(service.faults.list()).toHaveLength(1);
  await expectSettled();
});

test('offline a reply completes the question before it', async () => {
  page.useConnectivityStore.setState({ mode: 'offline' });
  await ask('诉讼费多少');
  await ask('30 万');
  // The fee goes by bands: 50 for the first 10,000, 2.5 % up to 100,000, 2 % up to 200,000 and 1.5
  // % above. For 300,000 that is 50 + 2,250 + 2,000 + 1,500 = 5,800.
  expect(texts().at(-1)).toContain('- **受理费**：¥5,800.00');
});

test('offline no calculator names a figure in English', async () => {
  // Some examples are of reliefs that end with 2027. The sockets of other tests need a clock that runs.
  vi.useFakeTimers({ now: new Date('2026-12-28'), toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  page.useConnectivityStore.setState({ mode: 'offline' });
  const examples = ALL_QUESTIONS.flatMap(([, question]) => question.examples ?? []);
  for (const question of ['标的额 0 元的诉讼费', ...examples]) {
    await ask(question);
  }
  // Odd places hold the answers.
  const answers = texts().filter((_, at) => at % 2 === 1);
  // Comparing the filtered list with an empty one prints the offending texts when it fails, which
  // a bare true or false would not.
  expect(answers.filter((text) => !text.startsWith('> 🔢'))).toEqual([]);
  // Looks for a bold label of nothing but small Latin letters and spaces before a full-width
  // colon. With the g flag match gives null, not an empty list, when there is none.
  expect(answers.join('\n').match(/\*\*[a-z ]+\*\*：.*/g)).toBe(null);
});

test('quick clicks in the history open what was clicked last, once', async () => {
  const store = page.ConversationStore.getState();
  await ask('谢谢');
  const first = current()!;
  store.startNewConversation();
  await ask('你好');
  const second = current()!;
  // Neither call is awaited before the next, so three loads overlap. Whichever ends last, the
  // second conversation must be shown, and its messages not doubled by the repeated click.
  const both = [store.resumeConversation(first), store.resumeConversation(second)];
  await Promise.all([...both, store.resumeConversation(second)]);
  expect(texts()).toEqual(['你好', expect.stringContaining('法律')]);
  await expectSettled();
});

test('a conversation that the database has lost is made again with the next question', async () => {
  // Exactly 30 characters, the longest title that is kept without an ellipsis.
  const title = '谢'.repeat(30);
  await ask(title);
  // Waits until the first round is stored; a write that came after the deletion would blur what
  // the next question restores.
  await expectSettled();
  await backEnd.bridge.db.conversations.delete(current()!);
  await ask('谢谢');
  // The page still shows four messages, but the database gets just the new two, so expectSettled
  // would not fit here.
  await vi.waitFor(() => expect(stored().map(({ content }) => content)).toEqual(texts().slice(2)));
  const [row] = await backEnd.bridge.db.conversations.list('law-firm');
  // Same id and the title of the first question, not of the one that made the row again.
  expect(row).toMatchObject({ id: current(), title });
});
