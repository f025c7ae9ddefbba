/*
 * Drives the workflow panel through the page as a user would: pick, type, start, then read the
 * text that is shown. The service and the desktop bridge are stubbed, so each test sets how the
 * stream and the single questions answer, and then checks the page, the requests sent, the history
 * of conversations and the time booked. Runs and typed texts live in stores outside the panel,
 * which is why many tests leave it and come back. The navigation store is put back after each
 * test.
 */
import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, signIn } from '#page/testing/open-panel.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import {
  deferred,
  noAnswer,
  noConnection,
  refusal,
  stubService,
} from '#page/testing/stub-service.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';

/**
 * The label of the field for a workflow. A scenario's field has another label, so finding this one
 * also tells that a workflow is open.
 */
const REQUEST = '请填写分析对象或业务背景，点击启动即可运行';
const BYD = { name: '比亚迪', ticker: '002594', market: 'A' } as const;

const taken = () => undefined;
/** The history of conversations takes what comes. */
const db = {
  conversations: { create: taken, updateTitle: taken },
  messages: { add: taken, update: taken },
};

/**
 * Read anew at each call, for a state kept from before would not show later changes.
 */
const nav = () => WorkspaceNavStore.getState();
const see = (text: string) => eventually(() => expect(shown()).toContain(text));
/**
 * In page order, so index 1 is the second step. Read anew each time, as the list changes while a
 * run goes on.
 */
const steps = () => [
  ...document.querySelectorAll<HTMLButtonElement>('ol[aria-label=步骤] li > div > button'),
];

/**
 * The label holds the number of steps, which differs by workflow, so it is read off the page
 * first. Where no start button shows, there is no match and this throws.
 */
const pressStart = () => press(/启动流程 — \d+ 步/.exec(shown())![0]);

/**
 * Begins at the list of workflows; with another view open, a test has to go back first. It returns
 * once the button is pressed and doesn't wait for the run to end.
 */
async function start(workflow = '计费结算流程', text = '请分析 三月:\n律师费'): Promise<void> {
  await press(workflow);
  await type(REQUEST, text);
  await pressStart();
}

// Spies, fake timers and the navigation store outlive a test. A stock left selected, for one,
// would put its own text into the next test's field.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  act(() => WorkspaceNavStore.setState(WorkspaceNavStore.getInitialState()));
});

test('a workflow runs to a report that can be copied and handed on', async () => {
  const { bridge } = stubBridge({ db, writeClipboardText: () => true });
  await openPanel('workflows');
  // Two spaces trim to nothing, so the start button stays disabled and the notice asks for a text.
  await start('计费结算流程', '  ');
  expect(shown()).toContain('请先在上方填写分析对象');
  await type(REQUEST, '三月的律师费');
  await press('启动流程 — 2 步');
  await see('不构成专业意见');
  expect(shown()).toMatch(/已完成 · \d+\.\d秒.*2\/2 完成.*local trace完成流程完成：计费结算流程/);
  expect(shown()).not.toContain('完成步骤：');
  // Newest first, each where it happened.
  expect(shown()).toMatch(
    /步骤完成：费用计算与开票.*开始执行：费用计算与开票.*步骤完成：工时与工作量统计.*开始执行：工时与工作量统计/s,
  );
  // One booking for the whole run, with a share of 1 as both steps were finished.
  expect(vi.mocked(bridge.miner.recordEfficiency).mock.calls).toMatchObject([
    [{ solutionId: 'law-firm', taskName: '计费结算流程', manualMs: null, share: 1 }],
  ]);
  const { conversations, messages } = bridge.db;
  // The conversation is created under a title that calls it partly done; the last update of the
  // title drops that mark.
  expect(vi.mocked(conversations.create).mock.calls).toMatchObject([
    [{ solutionId: 'law-firm', title: '（部分完成）三月的律师费 · 计费结算流程' }],
  ]);
  expect(vi.mocked(conversations.updateTitle).mock.lastCall?.[1]).toBe(
    '三月的律师费 · 计费结算流程',
  );
  expect(vi.mocked(messages.add).mock.calls[0]?.[0].content).toBe('三月的律师费');

  await act(async () => steps()[1]?.click());
  await eventually(() => expect(steps()[1]?.parentElement?.textContent).toContain('三月的律师费'));

  // Both ways of writing to the browser's clipboard fail here, so the copy has to go through the
  // bridge, where the test can read the report.
  for (const member of ['write', 'writeText'] as const) {
    vi.spyOn(navigator.clipboard, member).mockRejectedValue(new Error('not focused'));
  }
  await press('复制报告');
  expect(shown()).toContain('已复制');
  const report = vi.mocked(bridge.writeClipboardText).mock.lastCall?.[0];

  expect(vi.mocked(messages.update).mock.lastCall?.[2], 'the history has the same').toBe(report);

  await press('导出 PDF');
  // A front matter block comes first, then the report. Only the first two pieces are taken, so the
  // comparison below holds as long as this report has no such rule inside it.
  const [cover, text] = nav().pendingDesignMarkdown!.split('\n---\n\n');
  expect(cover).toMatch(
    /^---\ntitle: 计费结算流程报告\nsubtitle: 计费结算流程 · \d{4}年\d+月\d+日\nformat_hint: pdf$/,
  );
  expect(text).toBe(report);
});

/**
 * Name and ticker are the same, which would say the code twice if the offered text didn't drop
 * duplicates.
 */
const MOUTAI = { name: '600519', ticker: '600519', market: 'A' } as const;

test('research is named after its own stock, whichever is looked at since', async () => {
  await openPanel('workflows', 'investment-research');
  stubService({ '*/stream': noConnection, '*/ask': { answer: '结论' } });
  await act(async () => nav().setSelectedStock(MOUTAI));
  await start('组合定期审查', '请分析 三月:\n比亚迪');
  await see('研究结论已生成');
  await press('生成 PPTX');
  // The typed text wins over the selected stock. '请分析 三月:\n比亚迪' loses its opening words, its colon
  // turns full-width and its line break becomes a space, so the title stays on one line of the
  // front matter.
  expect(nav().pendingDesignMarkdown).toContain('title: 三月： 比亚迪深度研究报告\nsubtitle');
  expect(nav().pendingDesignMarkdown).not.toContain('format_hint');

  await press('再次执行');
  await act(async () => nav().setSelectedStock(BYD));
  await pressStart();
  // The second run began with BYD selected and keeps it, though 600519 is selected before the
  // slides are made.
  await see('比亚迪（002594）研报已就绪');
  await act(async () => nav().setSelectedStock(MOUTAI));
  await press('生成 PPTX');
  expect(nav().consumePendingDesignMarkdown()).toContain('title: 比亚迪（002594）投研报告\n');
  await press('导出研报');
  // The export tab goes by the selected stock, so handing over puts the run's own stock back in
  // place of the one chosen since.
  expect(nav()).toMatchObject({ activeTab: 'torva-export', selectedStock: BYD });
});

test('each workflow and scenario has a text of its own', async () => {
  const lookAway = await openPanel('workflows');
  await press('案件管理全流程');
  await type(REQUEST, '张某的案情');
  await press('← 返回');
  for (const [other, box] of [
    ['合同全生命周期', REQUEST],
    ['诉讼费估算', '补充说明（可选）'],
  ] as const) {
    await press(other);
    expect(field(box).value).toBe('');
    await press('← 返回');
  }
  // The typed text isn't held by the panel, so it is there again after the user has been
  // elsewhere.
  await lookAway();
  await press('案件管理全流程');
  expect(field(REQUEST).value).toBe('张某的案情');
  stubService({ '*/stream': noConnection, '*/ask': { answer: '结论' } });
  await pressStart();
  await see('综合报告');
  // After a run that succeeded, a link to the same workflow opens an empty field. Running again
  // from the last run brings its text back, and the next link empties the field once more.
  const nextClient = () => act(async () => nav().navigateToWorkflow('case_management'));
  await nextClient();
  expect(field(REQUEST).value).toBe('');
  // The last run stands above the workflows.
  for (const label of ['← 返回', '案件管理全流程', '再次执行']) await press(label);
  expect(field(REQUEST).value).toBe('张某的案情');
  await press('← 返回');
  await nextClient();
  expect(field(REQUEST).value).toBe('');
});

test('a report brings no markup, and no links but to the web and to mail', async () => {
  await openPanel('workflows');
  const answer =
    '<iframe></iframe>\n\n[甲](javascript:go()) [乙](kiv://tab/chat) [丙](/pick) [丁](https://a.example/)';
  stubService({ '*/ask': { answer } });
  await press('诉讼费估算');
  await press('开始');
  // Collects frames as well as links, so one comparison covers the markup and the three addresses
  // that must not become links.
  const found = () =>
    [...document.querySelectorAll('a, iframe')].map(({ textContent }) => textContent);
  await eventually(() => expect(found()).toEqual(['丁']));
});

test('a failed run says so, saves no time, and keeps the request', async () => {
  const { bridge } = stubBridge();
  await openPanel('workflows');
  // The stream opens normally and then reports an error, whose message has to reach the page. With
  // 0 of 2 steps done the run counts as failed, not as partly done.
  stubService({
    '*/stream': () => new Response('event: error\ndata: {"message":"本月 5000 次额度已用完"}\n\n'),
  });
  await start('计费结算流程', '三月的律师费');
  await see('0/2 完成 · 2 异常');
  expect(shown()).toMatch(/执行失败 · .*执行失败本月 5000 次额度已用完/);
  expect(shown()).not.toMatch(/部分完成|汇总|网络|综合报告|生成研报/);
  expect(bridge.miner.recordEfficiency).not.toHaveBeenCalled();
  await press('再次执行');
  expect(field(REQUEST).value).toBe('三月的律师费');
  // Running again leads to the input view first, where the events of the old run have no place.
  expect(shown()).not.toContain('最近事件');
});

test('a run that stops for a person blames no connection, and goes on behind that step', async () => {
  await openPanel('workflows', 'legacy-erp-ai');
  const sent = stubService({ '*/stream': noConnection, '*/ask': { answer: '结论' } });
  await start('财务智能审计');
  await see('流程已停在需人工确认的步骤。此前各步的结果');
  expect(shown()).not.toMatch(/超时|生成研报/);
  await press('← 返回');
  await act(async () => nav().navigateToWorkflow('finance_smart_audit'));
  // Step 5 of 6 is the person's. Going on confirms it, so just the last step is left.
  await press('继续执行 — 剩 1 步');
  await see('已完成 · ');
  expect(shown()).toContain('6/6 完成');
  // The sixth request is the stream that found no connection; the person's step sends none.
  expect(sent, 'five experts, each once').toHaveLength(6);
});

test('a person confirms again what an expert answers later, but isn’t held up by one who refuses', async () => {
  await openPanel('workflows', 'legacy-erp-ai');
  const taxAdviser = vi.fn(() => refusal(403, '账套未授权') as object);
  // The handler counts the requests as it answers, so each answer has a number of its own and an
  // old report can be told from its replacement.
  const sent = stubService({
    '*/stream': noConnection,
    '*/ask': ({ body }) =>
      JSON.stringify(body).includes('tax_consultant')
        ? taxAdviser()
        : { answer: `第 ${sent.length} 份结论` },
  });
  // The number left is part of the button's label, so each call also checks how many steps still
  // count as open.
  const goOn = async (left: number, then: string) => {
    await press('再次执行');
    await press(`继续执行 — 剩 ${left} 步`);
    await see(then);
  };
  await start('财务智能审计');
  await see('账套未授权');
  // Open are the refused step and the one behind the person. The refusal comes again, yet the last
  // step is done: 5 of 6.
  await goOn(2, '5/6 完成');
  const report = `第 ${sent.length} 份结论`;
  expect(shown()).toContain(report);
  taxAdviser.mockReturnValue({ answer: '少缴增值税' });
  // The late answer comes before the person's step, so that confirmation no longer holds, and the
  // report behind it goes too: 6 steps less these two make 4.
  await goOn(1, '确认后可点击「再次执行」');
  expect(shown()).toMatch(/4\/6 完成 · 1 需人工确认.*少缴增值税/s);
  expect(shown(), 'a report that knows nothing of that answer').not.toContain(report);
  const before = sent.length;
  // Going on is itself the confirmation, so only the last step is asked for: one more request.
  await goOn(1, '6/6 完成');
  expect(sent).toHaveLength(before + 1);
});

// Step 5 is the person's. Left out by the stream, it waits for confirmation while step 6 stays
// finished; with step 2 left out, the run still reaches 6 of 6. Neither leaves anything to
// continue.
test.each([
  ['says nothing of the person', [1, 2, 3, 4, 6], '5/6 完成 · 1 需人工确认'],
  ['misses a step before the person', [1, 3, 4, 5, 6], '6/6 完成'],
])('a stream that %s has nothing asked for again', async (_what, finished, then) => {
  await openPanel('workflows', 'legacy-erp-ai');
  // A data line followed by an empty line is one event, so the joined pieces make a whole stream.
  const events = finished.map(
    (step) => `data: {"type":"step_done","step":${step},"answer":"结论"}\n\n`,
  );
  stubService({ '*/stream': () => new Response(events.join('')), '*/ask': { answer: '结论' } });
  await start('财务智能审计');
  await see(then);
  await press('再次执行');
  expect(shown()).not.toContain('继续执行');
});

// The stream leaves out step 2 in both cases. In the first it finishes the person's step 5 itself,
// which then survives the late answer; in the second the user's click confirmed it, and that is
// undone.
test.each([
  ['the service finished stays', [1, 3, 4, 5], /6\/6 完成.*少缴增值税.*结论 5.*底稿/s],
  ['the user confirmed is confirmed again', [1, 3, 4], /4\/6 完成 · 1 需人工确认.*少缴增值税/s],
])('behind a late answer, what %s', async (_what, finished, then) => {
  await openPanel('workflows', 'legacy-erp-ai');
  const events = finished.map(
    (step) => `data: {"type":"step_done","step":${step},"answer":"结论 ${step}"}\n\n`,
  );
  // Answers are handed out in the order of the questions, and once they run out each further
  // question is refused.
  let answers: unknown[] = [];
  stubService({
    '*/stream': () => new Response(events.join('')),
    '*/ask': () => answers.shift() ?? refusal(403),
  });
  const goOn = async (left: number, ...given: unknown[]) => {
    answers = given;
    await press(`继续执行 — 剩 ${left} 步`);
  };
  await start('财务智能审计');
  await see('部分完成 · ');
  await press('再次执行');
  // Step 2 is refused again and step 6 gets its draft, which leaves one step open.
  await goOn(2, refusal(403), { answer: '底稿' });
  await see('部分完成 · ');
  await press('再次执行');
  // An attempt that is cancelled must not cost what was finished before: the button still offers
  // one step.
  await goOn(1, noAnswer);
  await press('取消');
  await goOn(1, { answer: '少缴增值税' });
  await eventually(() => expect(shown()).toMatch(then));
});

test('what an expert drafts for a person is a draft, and nobody is said to have it', async () => {
  await openPanel('workflows', 'oem-manufacturing');
  stubService({ '*/stream': noConnection, '*/ask': { answer: '结论' } });
  await start('OEM 代工协议审查');
  await see('流程中有须由人确认的步骤，请核对确认。');
  // The expert's draft doesn't finish the step: it counts as waiting for a person, beside 4
  // finished ones.
  expect(shown()).toMatch(/待人工确认 · .*4\/5 完成 · 1 需人工确认/);
  expect(shown()).not.toMatch(/已转|审批」|专家不会/);
});

test('a step that was handed to a person waits, and the report is a draft until then', async () => {
  const { bridge } = stubBridge();
  await openPanel('workflows', 'oem-manufacturing');
  await start('研发立项报告');
  await see('流程中有须由人确认的步骤，已转入「审批」。');
  expect(shown()).toMatch(/已转人工确认 · .*2\/3 完成 · 1 需人工确认.*已转人工确认/s);
  expect(shown()).toContain('草稿已生成，须经人工确认');
  // Nobody tells this page when the person has decided.
  expect(shown()).not.toMatch(/报告报告|研究完成|待人工确认|待确认|等待/);
  // Two of three steps are finished, so two thirds are booked; the comparison is a close one
  // because the share is a fraction.
  const [booked] = vi.mocked(bridge.miner.recordEfficiency).mock.lastCall!;
  expect(booked.share, 'of what is done').toBeCloseTo(2 / 3);
});

/**
 * Ends after step 1 with no word of the others, which leaves step 2 to a question of its own.
 */
const firstStep = () => new Response('data: {"type":"step_done","step":1,"answer":"甲"}\n\n');

test('a run that fails half way tells what failed when, and its request stays in the box', async () => {
  await openPanel('workflows');
  stubService({ '*/stream': firstStep, '*': refusal(500) });
  await start('计费结算流程', '三月');
  await see('部分步骤未完成');
  // Newest first. The step was given up with the stream, and then asked for once more.
  expect(shown()).toMatch(/步骤失败：费用计算与开票.*开始执行：费用计算与开票/s);
  await press('← 返回');
  await act(async () => nav().navigateToWorkflow('billing_settlement'));
  // Unlike after a run that succeeded, a link to the same workflow finds the text still there.
  expect(field(REQUEST).value).toBe('三月');
});

test('a run goes on while the user is elsewhere, and its report stays until the next start', async () => {
  const lookAway = await openPanel('workflows');
  // Both answers are held back, so the test decides when each step ends and can move about in
  // between.
  const [stream, answer] = [deferred(), deferred()];
  const sent = stubService({ '*/stream': stream.promise, '*/ask': answer.promise });
  await start();
  await act(async () => useSolutionStore.setState({ solutionId: 'tax-agency' }));
  stream.resolve(firstStep());
  await eventually(() => expect(sent).toHaveLength(2));
  // Another solution is open by now, yet the request names the one in which the run was started.
  expect(sent[1]?.body).toMatchObject({ solution_id: 'law-firm' });
  await act(async () => useSolutionStore.setState({ solutionId: 'law-firm' }));
  await see('1/2 完成 · 1 执行中');
  await act(async () => nav().navigateToWorkflow('case_management'));
  await see('启动流程 — ');
  await lookAway();
  // The link had opened another workflow's input; the list behind it shows how far the run has
  // come.
  await press('← 返回');
  expect(shown()).toContain('最近一次执行计费结算流程执行中 1/2');
  answer.resolve({ answer: '乙' });
  await see('计费结算流程已完成');
  await press('计费结算流程');
  await see('综合报告');
  await lookAway();
  expect(shown()).toMatch(/已完成 · .*甲.*乙/);
});

test('a cancelled run keeps what it has finished, and the next start goes on from there', async () => {
  const { bridge } = stubBridge({ db });
  const lookAway = await openPanel('workflows');
  const sent = stubService({ '*/stream': firstStep, '*/ask': noAnswer });
  await start('计费结算流程', '三月');
  await see('1/2 完成 · 1 执行中');
  // Only a step with something to show can be opened; the one still running is disabled.
  expect(steps().map(({ disabled }) => disabled)).toEqual([false, true]);
  await press('取消');
  // The stream had already ended, but its signal is aborted along with that of the open question.
  expect(sent.map(({ signal }) => signal?.aborted)).toEqual([true, true]);
  expect(bridge.miner.recordEfficiency).not.toHaveBeenCalled();
  await lookAway();
  await press('查看结果');
  expect(shown()).toMatch(/部分完成.*执行已取消.*甲/);
  const { messages, conversations } = bridge.db;
  const kept = vi.mocked(messages.add).mock.lastCall?.[0];
  // The history says at the top how much is missing, since the text alone would look complete.
  expect(kept?.content).toBe('> **部分完成（1/2 步）**，尚未完成：费用计算与开票。\n\n甲');
  await press('再次执行');
  await type(REQUEST, '四月');
  // Finished steps belong to the text they answered; only with '三月' back in the field can the run
  // go on.
  expect(shown(), 'another question').not.toContain('继续执行');
  await type(REQUEST, '三月');
  const asked = stubService({ '*': { answer: '乙' } });
  await press('继续执行 — 剩 1 步');
  await see('已完成 · ');
  // Going on skips the stream and asks for the missing step alone.
  expect(asked.map(({ path }) => path.split('/').at(-1))).toEqual(['ask']);
  // The step gets the earlier answer below the request, though that came from the cancelled run.
  expect(asked[0]?.body).toMatchObject({ query: '三月\n\n[上一步分析结果]\n甲' });
  expect(shown()).toMatch(/综合报告.*甲.*乙/);
  // In the same conversation.
  expect(vi.mocked(messages.update).mock.lastCall).toEqual([
    kept?.conversationId,
    kept?.id,
    '甲\n\n---\n\n乙',
  ]);
  expect(conversations.create).toHaveBeenCalledOnce();
});

test('a run ends with its user, and with another start only when the user agrees', async () => {
  await openPanel('workflows');
  const sent = stubService({ '*/stream': noAnswer });
  await start();
  await press('← 返回');
  await start('案件管理全流程');
  expect(shown()).toContain('「计费结算流程」还在执行');
  // Asking changes nothing yet: the first run goes on until the user agrees.
  expect(sent[0]?.signal?.aborted).toBe(false);
  await press('停止并启动');
  await see('案件管理全流程');
  expect(sent.map(({ signal }) => signal?.aborted)).toEqual([true, false]);
  // A change of user ends the run that is still going, and the list no longer shows it.
  await act(async () => useAuthStore.getState().setUser({ name: '乙', email: 'b@kiv.example' }));
  expect(sent[1]?.signal?.aborted).toBe(true);
  expect(shown()).not.toContain('最近一次执行');
});

test('a long wait is explained', async () => {
  await openPanel('workflows');
  stubService({ '*': noAnswer });
  vi.useFakeTimers();
  await start();
  // The run starts under the fake clock, so the seconds are exact: 19 show just the time, 20 bring
  // the explanation.
  await act(() => vi.advanceTimersByTimeAsync(19_000));
  expect(shown()).toContain('19s取消');
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(shown()).toContain('20s正在处理中…');
});

test('a link brings its question along, but only to the workflow that it names', async () => {
  await signIn();
  useSolutionStore.setState({ solutionId: 'law-firm' });
  // Set before the panel is there, so the link has to wait in the store until it opens.
  nav().navigateToWorkflow('billing_settlement', '刚才的问题');
  await openPanel('workflows');
  expect(field(REQUEST).value).toBe('刚才的问题');
  await press('← 返回');
  // The question of a link that leads nowhere is thrown away; otherwise the next workflow opened
  // would show it.
  await act(async () => nav().navigateToWorkflow('unknown', '别处的问题'));
  await press('案件管理全流程');
  expect(field(REQUEST).value).toBe('');
  await act(async () => nav().selectStockAndResearch(BYD, 'risk_assessment'));
  expect(field(REQUEST).value).toBe('请分析 002594 比亚迪');
  // The stock is still selected, but its text is offered for workflows only.
  await act(async () => nav().navigateToScenario('case_cost'));
  expect(field('补充说明（可选）').value).toBe('');
});

test('one pillar leads to the next; only what succeeds is booked', async () => {
  const { bridge } = stubBridge();
  await openPanel('workflows', 'investment-research');
  await act(async () => nav().setSelectedStock(MOUTAI));
  await press('柱3·买哪只股票');
  await type('补充说明（可选）', '比亚迪');
  await press('开始');
  await see('数据来源：规则引擎 + 知识库');
  await press('再次执行');
  stubService({ 'GET /api/invest/*': refusal(503) });
  await press('开始');
  await see('再次执行');
  expect(shown(), 'an expert answered').not.toContain('数据来源');
  expect(shown()).toContain('研究完成 — 生成研报');
  // The next pillar takes over the typed text rather than the selected stock, 600519.
  await press('柱4·怎么操作');
  expect(field('补充说明（可选）').value, 'about the same stock').toBe('比亚迪');
  stubService({ '*': refusal(500) });
  await press('开始');
  await see('服务内部错误后端处理异常');
  expect(shown()).not.toContain('继续下一步');
  // The rule engine's result and the expert's are booked, the failed fourth pillar is not.
  expect(bridge.miner.recordEfficiency).toHaveBeenCalledTimes(2);
});

test.each([
  ['研报合规审查', '前往发布', 'compliance-pub'],
  ['AI 化程度 × ROI 全景', '生成研报', 'tools'],
])('%s leads to a tab of its own', async (workflow, button, tab) => {
  await openPanel('workflows', 'investment-research');
  await start(workflow);
  await see('再次执行');
  expect(shown()).not.toContain('生成 PPTX');
  await press(button);
  expect(nav().activeTab).toBe(tab);
});
