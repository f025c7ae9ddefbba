/*
 * Renders answers through ChatMessageBubble with a stubbed bridge and service, and reads the cards
 * back as text. `answer` fills in a minimal message and `show` mounts it in an emptied page; the
 * test of a workflow start also goes through the message and toast stores. Text is compared in the
 * order in which it stands on the page, so many patterns check the order of the cards too. The
 * grading of scores and sources is tested directly, without a page.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import '#page/solutions/index.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { refusal, stubService } from '#page/testing/stub-service.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { extrasOf } from '../engine/extras.ts';
import { ChatMessageBubble } from '../messages/ChatMessageBubble.tsx';
import { ChatMessageStore } from '../stores/message-store.ts';
import type {
  AnswerSource,
  AnswerWorkflowInstance,
  ChatMessage,
  OrchestratedExpert,
} from '../stores/records.ts';
import { confidenceGrade } from './confidence/grades.ts';
import { classifySource, reliabilityOf } from './sources/kinds.ts';

// The workflow cards ask the solution store for the current solution, and do nothing when pressed
// without one.
beforeEach(() => {
  stubBridge();
  useSolutionStore.setState({ solutionId: 'law-firm' });
});

/**
 * `more` comes last and so wins. The default content 好 is also a probe: a page that reads exactly
 * 好 has drawn no card.
 */
const answer = (more: Partial<ChatMessage>): ChatMessage => ({
  id: 'a',
  role: 'assistant',
  content: '好',
  ...more,
});
/**
 * The body is emptied first because a test may call this several times, and text of an earlier
 * mount would still be found. Runs of whitespace become one space, so that a pattern can span
 * elements.
 */
const show = async (more: Partial<ChatMessage>) => {
  document.body.textContent = '';
  await mount(<ChatMessageBubble message={answer(more)} />);
  return shown().replaceAll(/\s+/g, ' ');
};

test('an answer that had only a suggestion says so when it is opened again', async () => {
  const workflowSuggestion = { workflow_name: '仲裁准备' };
  expect(await show({ content: '', workflowSuggestion })).not.toContain('未随对话保存');
  expect(await show({ content: '' })).toContain('未随对话保存');
});

// The lower border belongs to the grade above it: 0.9 is very_high while 0.89 is high, and 0.5 is
// medium while 0.49 is low.
test('a score has its grade, also at the borders', () => {
  expect([0.95, 0.9, 0.89, 0.7, 0.5, 0.49, 0].map(confidenceGrade)).toEqual([
    'very_high',
    'very_high',
    'high',
    'high',
    'medium',
    'low',
    'low',
  ]);
});

// The first title holds both 法 and 指南, and the earlier rule wins. `toString` is no kind of its own
// table, so 审计 in the title decides. GUIDE is found in lower case, and a reliability without an
// entry reads 参考.
test.each<[AnswerSource, string, string]>([
  [{ title: '民法典适用指南' }, '法条', '参考'],
  [{ title: '民法典', source_type: 'regulation', reliability: 'high' }, '法规', '高可靠'],
  [{ title: '审计要点', source_type: 'toString', reliability: 'low' }, '准则', '待验证'],
  [{ title: 'GUIDE 2026', reliability: 'unverified' }, '指南', '参考'],
  [{ ref: '本所资料' }, '文档', '参考'],
])('%j is %s', (source, kind, reliability) => {
  expect([classifySource(source).label, reliabilityOf(source).label]).toEqual([kind, reliability]);
});

test('what belongs to an answer stands below it; 0 is a score too', async () => {
  // 0.875 is 87.5 percent, which rounds up to 88%. The second source has no score and must still
  // be counted.
  const sources = [{ title: '劳动合同法', confidence: 0.875 }, { title: '类案' }];
  const all = await show({ confidence: 0, sources, content: '一'.repeat(51) });
  expect(all).toContain('需确认 0%');
  expect(all).toContain('知识来源（2条）');
  expect(all).toContain('88%');
  expect(document.querySelector('[role=toolbar]')).not.toBeNull();

  // The same 51 characters have no toolbar while they stream in, and 50 characters have none even
  // when finished.
  await show({ content: '一'.repeat(51), streaming: true });
  expect(document.querySelector('[role=toolbar]')).toBeNull();
  await show({ content: '一'.repeat(50) });
  expect(document.querySelector('[role=toolbar]')).toBeNull();
});

test('odd sources and workflows from the service cost only themselves', async () => {
  const event = { workflow_instance: { workflow_name: {}, steps: [null, { name: '核对' }] } };
  // Only the last of the three is an object, hence one source in the count. Its title and score
  // have the wrong type, so its ref has to stand for it.
  const sources = [null, 7, { title: { zh: '甲' }, ref: '第 87 条', confidence: 'high' }];
  const all = await show(extrasOf(event, sources));
  expect(all).toMatch(/知识来源（1条）.*第 87 条.*核对/);
  expect(all).not.toMatch(/NaN|object/);
});

test('an answer that can’t be drawn is shown as plain text', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  // The cast lets a null step past the types. The instance card destructures each step and throws
  // on it, and the bubble must then keep the raw text, asterisks included.
  const workflowInstance = { steps: [null] } as unknown as AnswerWorkflowInstance;
  expect(await show({ content: '**结论**', workflowInstance })).toBe('**结论**');
  expect(errors).toHaveBeenCalled();
});

/**
 * A time that is absent or 0 adds no member, since spreading undefined or 0 adds nothing.
 */
const expert = (id: string, status: OrchestratedExpert['status'], elapsed_ms?: number) => ({
  id,
  status,
  ...(elapsed_ms && { elapsed_ms }),
});
const team = (mode: string, experts: OrchestratedExpert[], total_elapsed_ms?: number) =>
  show({
    orchestration: { active: true, mode, experts, ...(total_elapsed_ms && { total_elapsed_ms }) },
  });

test('experts are shown at work, and as done before the service says so', async () => {
  // One expert is no team, so no panel is drawn.
  expect(await team('parallel', [expert('甲', 'working')])).toBe('好');
  expect(await team('parallel', [expert('甲', 'idle'), expert('乙', 'idle')])).not.toContain(
    '位分析中',
  );
  // `new` is no known mode and is described as parallel. The failed expert has a time of 90 ms,
  // but only those who are done show theirs.
  const three = [expert('甲', 'done', 1234), expert('乙', 'error', 90)];
  expect(await team('new', [...three, expert('丙', 'working')])).toMatch(
    /AI 专家协作中多位专家同时分析1 位分析中.*甲完成 1.2s.*乙失败.*丙分析中/,
  );
  // No expert is idle or working any more, so the panel reads as complete despite the failure. 丙
  // is #3 and not #2, because the failed expert keeps the second place.
  const done = await team('fan_out', [...three, expert('丙', 'done', 800)], 61_000);
  expect(done).toMatch(/协作完成.*总耗时: 61.0s.*甲完成 1.2s✦ 最优.*丙完成 0.8s#3/);
});

const steps = ['核对', '起草', '复核'].map((name, index) => ({ id: `s${index}`, name }));

test('a running workflow shows where it stands', async () => {
  // These words are not the track's own states; they have to be read as completed, running and
  // pending, which gives 1/3, ✓, ◉ and the plain number 3.
  const states = ['done', 'in_progress', 'queued'];
  const running = { instance_id: 'wf_1', workflow_name: '仲裁准备', status: 'running' };
  const withSteps = steps.map((step, index) => ({ ...step, status: states[index]! }));
  expect(await show({ workflowInstance: { ...running, steps: withSteps } })).toMatch(
    /仲裁准备1\/3执行中起✓核对◉起草3复核正在执行: 起草wf_1以上为回答时的状态/,
  );
  await press('查看进度与审批');
  expect(WorkspaceNavStore.getState()).toMatchObject({
    activeTab: 'dashboard',
    pendingInstance: { engine: 'legal', instanceId: 'wf_1' },
  });
  // An instance without steps draws no card.
  expect(await show({ workflowInstance: { ...running, steps: [] } })).toBe('好');
});

test('a suggested workflow that could not be started can be started again, with its steps as they came', async () => {
  // Served in order, one to a request. The first three each fail one try; the fourth answers the
  // creation that succeeds, and the last is left for what follows it.
  const replies = [
    new Response('ok'),
    refusal(504),
    refusal(402, '本月额度已用完'),
    Response.json({ instance_id: 'wf_2', status: 'draft', steps: [] }),
    Response.json({ steps: [] }),
  ];
  // `order` and `requires_approval` are there to see whether members beyond id and name reach the
  // service.
  const given = steps.map((step, at) => ({ ...step, order: at, requires_approval: at === 2 }));
  const workflowSuggestion = {
    suggested_task_type: 'arbitration',
    workflow_name: '仲裁准备',
    steps: given,
  };
  const sent = stubService({ '*': () => replies.shift() });
  // `messages` is read before the answer is added. That it is empty shows that `messages[0]` below
  // is this answer, and that adding leaves the earlier array alone.
  const { addMessage, messages } = ChatMessageStore.getState();
  const id = addMessage(answer({ workflowSuggestion }));
  expect(messages).toEqual([]);
  await show({ id, workflowSuggestion });
  // Each failure must leave the button usable, as the next round presses it again. The last
  // pattern is anchored, so the service's own words stand there without any addition.
  for (const told of [/没有说明创建了哪个/, /可能已启动/, /^工作流启动失败：本月额度已用完$/]) {
    await press('启动工作流 →');
    await eventually(() => expect(ToastStore.getState().toasts.at(-1)?.message).toMatch(told));
  }
  await press('启动工作流 →');
  // The replies say `draft` and give empty steps, yet the message has to hold a running instance
  // with the three suggested steps, all pending.
  await eventually(() =>
    expect(ChatMessageStore.getState().messages[0]?.workflowInstance).toEqual({
      instance_id: 'wf_2',
      workflow_name: '仲裁准备',
      status: 'running',
      progress_percent: 0,
      total_steps: 3,
      steps: steps.map((step) => ({ ...step, status: 'pending' })),
    }),
  );
  // Index 3 is the fourth request, the creation that succeeded after three failed tries.
  expect(sent[3]!.body).toMatchObject({ workflow_type: 'arbitration', steps: given });
});
