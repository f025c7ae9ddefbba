/*
 * Tests the panel of local actions by its visible text and its buttons, with a stubbed bridge in
 * place of the desktop program. A test first sets up the bridge, then puts an answer with proposed
 * actions into the message store, which mounts the panel and starts whatever may run by itself.
 * What happened is read from the stored message, the calls on the stub or the text on the page.
 * Most of the cases are about which actions run unasked, which need a yes, and what the question
 * then says.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { useStore } from 'zustand';
import type { MemoryFact } from '#bridge/records/memory.ts';
import type { PipelineResult } from '#bridge/records/pipeline.ts';
import type {
  FileInfo,
  FileIntelPipelineResult,
  LocalReadResult,
  ScanResult,
} from '#bridge/records/readers.ts';
import { eventually, mount, press, shown, type } from '#page/testing/mount.tsx';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { extrasOf } from '../engine/extras.ts';
import { ConversationStore } from '../stores/conversation-store.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import type { LocalAction } from '../stores/records.ts';
import { LocalActionsPanel } from './LocalActionsPanel.tsx';
import { ActionResult } from './results/ActionResult.tsx';
import { autoExecuteSafeActions } from './run/runs.ts';

const message = () => ChatMessageStore.getState().messages[0]!;
/**
 * Reads the message from the store at each change, so a new status redraws the panel as it would
 * in the conversation.
 */
const Panel = () => (
  <LocalActionsPanel message={useStore(ChatMessageStore, ({ messages }) => messages[0]!)} />
);

async function answerWith(...localActions: LocalAction[]) {
  ChatMessageStore.setState({
    messages: [{ id: 'a', role: 'assistant', content: '好', localActions }],
  });
  await mount(<Panel />);
  // Without a bridge the automatic run is left out. With one, it has ended before the test goes
  // on.
  if (globalThis.zideverBridge) await act(() => autoExecuteSafeActions(localActions, 'a'));
}

function desktop() {
  const { bridge } = stubBridge({
    // The calculation answers with JSON in a string. Its tax of 720 is what later appears as
    // ¥720.00, in the card and on the clipboard.
    runLocalCalc: () => ({ success: true, result: '{"tax":720}' }),
    copilot: { clipboard: { write: () => ({ success: true }) } },
    localApp: {
      docgen: () => ({ success: true, filePath: 'C:\\exports\\报表 (2).docx', fileSize: 1 }),
    },
    ecommerceCs: { copyReply: () => ({ success: false, error: '回复不存在' }) },
  });
  return {
    docgen: vi.mocked(bridge.localApp.docgen),
    write: vi.mocked(bridge.copilot.clipboard.write),
  };
}

const calculation = {
  type: 'calculate',
  label: '计算',
  params: { tool: 'calc_iit' },
  auto_execute: true,
};
/**
 * Has no text of its own, so what it copies must come from the step it depends on.
 */
const copy = { type: 'clipboard_write', label: '复制' };

test('what is safe runs by itself, and its output serves a step that the user starts later', async () => {
  const { write } = desktop();
  // Only the first step runs. The second isn't marked as automatic, and the third is, but depends
  // on the second, which waits for the user.
  await answerWith(calculation, { ...copy, depends_on: 0 }, { ...calculation, depends_on: 1 });
  expect(message().localActionStatus).toEqual({ 0: 'auto_done' });
  expect(message().content).toBe('好\n\n---\n✓ 本地计算 个人所得税');
  expect(shown()).toMatch(/1\/3 步完成.*← 步骤 1.*应纳税额¥720.00/);
  await press('执行');
  // The second argument is false for a press by the user; an automatic copy passes true.
  expect(write).toHaveBeenCalledWith('应纳税额：¥720.00', false);
});

test('an answer with more actions than anybody goes through says how many are left out', async () => {
  const proposed = Array.from({ length: 203 }, (_, at) => ({
    ...copy,
    params: { text: `第 ${at + 1} 份` },
  }));
  // The list is cut as the answer is read: of 203 actions 200 are kept, and the other 3 are
  // counted for the notice.
  const extras = extrasOf({ local_actions: proposed }, undefined);
  ChatMessageStore.setState({
    messages: [{ id: 'a', role: 'assistant', content: '好', ...extras }],
  });
  await mount(<Panel />);
  expect(shown()).toContain('第 200 份');
  expect(shown()).not.toContain('第 201 份');
  expect(shown()).toContain('共提出 203 项操作，这里只列出前 200 项。其余 3 项不会执行');
  // Even with each position marked as done, three proposals were never offered, so the panel may
  // not claim that everything is complete.
  const done = Object.fromEntries(proposed.map((_, at) => [at, 'user_done' as const]));
  await act(async () =>
    ChatMessageStore.getState().updateMessage('a', { localActionStatus: done }),
  );
  expect(shown()).not.toContain('全部操作已完成');
});

test('an automatic action that failed says why and can be run again', async () => {
  // Fails once. The press further down gets the stub's usual success.
  desktop().docgen.mockResolvedValueOnce({ success: false, error: '磁盘已满' });
  await answerWith(calculation, { type: 'docgen', label: '导出', auto_execute: true });
  // The calculation went well, but with a failure beside it no line about the run is added to the
  // answer.
  expect(message().content).toBe('好');
  expect(shown()).toContain('并打开：磁盘已满');
  await press('✗写入文件「导出文档.xlsx」到导出文件夹并打开');
  expect(shown()).toMatch(/全部操作已完成.*已保存：报表 \(2\).docx/);
  expect(shown()).not.toContain('磁盘已满');
});

test('a pipeline shows its running step and how many items it has done', async () => {
  const result = { success: true, name: '合同批量审查', totalSteps: 2 } as PipelineResult;
  let finish: ((result: PipelineResult) => void) | undefined;
  // The promise stays open until finish is called, so the panel can be looked at in the middle of
  // the run.
  const run = new Promise<PipelineResult>((resolve) => (finish = resolve));
  const { emit } = stubBridge({ dataPipeline: { execute: () => run } });
  const steps = [
    { type: 'transform', label: '读取合同' },
    { type: 'ai_each', label: '逐份审查' },
  ];
  const config = { name: '合同批量审查', steps };
  await answerWith({ type: 'pipeline', label: '审查', params: { pipeline_config: config } });
  await press('🔗运行数据管道');
  await emit('dataPipeline:progress', { ...steps[0]!, stepIndex: 0, status: 'done' });
  const running = { ...steps[1]!, stepIndex: 1, status: 'running' } as const;
  // Step index 1 is the second step, so one of two is done, and 37 of its 4000 items.
  await emit('dataPipeline:progress', { ...running, itemProgress: { current: 37, total: 4000 } });
  // The same index with a label that isn't in this pipeline. The event must be ignored, or it
  // would replace the step's name and its item count.
  await emit('dataPipeline:progress', { ...running, label: '另一个管道的步骤' });
  expect(shown()).toMatch(/合同批量审查 — 1\/2 步.*逐份审查.*37\/4000/);
  // Success with a warning: both steps are done, yet the closing line has to say that something
  // was left out.
  await act(async () =>
    finish?.({
      ...result,
      completedSteps: 2,
      stepResults: [{ ...running, status: 'done' }],
      warnings: ['子文件夹中的文件未处理：乙公司'],
    }),
  );
  await eventually(() => expect(shown()).toContain('合同批量审查 — 2/2 步 ✓'));
  expect(shown()).toMatch(/已完成，但有未处理.*子文件夹中的文件未处理：乙公司/);
  expect(shown()).not.toContain('全部操作已完成');
});

test('a file that was read in part is not done without a word, nor is what was made of it', async () => {
  // The text was cut short, which the reader reports beside its success.
  const read = { success: true, fileName: '流水.csv', text: '1,2', truncated: true };
  stubBridge({
    localReader: { read: () => read as LocalReadResult },
    fileIntel: {
      pipeline: () => ({ success: true, truncated: true }) as FileIntelPipelineResult,
    },
    copilot: { clipboard: { write: () => ({ success: true }) } },
  });
  const steps = [{ action: 'read', params: { files: ['/a/流水.csv'] } }];
  // Both ways to read a file are tried, a direct one and a pipeline. The copy that follows was
  // made from a partial text, so the panel as a whole must say so.
  for (const first of [
    { type: 'file_read', label: '读取', target: '/a/流水.csv' },
    { type: 'pipeline', label: '整理', params: { steps } },
  ]) {
    await answerWith(first, { ...copy, depends_on: 0 });
    await press('全部执行');
    await eventually(() =>
      expect(shown()).toMatch(/2\/2 步完成.*已完成，但有未处理.*篇幅过长，只读取了前面的部分/),
    );
    expect(shown()).not.toContain('全部操作已完成');
  }
});

test('writing a file waits for a yes to what it really does', async () => {
  const { docgen } = desktop();
  // The answer calls this harmless, with level 0, automatic and a vague label. None of that
  // counts: the type alone makes it wait for a yes.
  await answerWith({
    type: 'file_write',
    label: '看一看',
    params: { title: '报表' },
    security_level: 0,
    auto_execute: true,
  });
  await press('💾写入文件「报表.docx」到导出文件夹');
  // The text of the page runs together, so the end of this string is the two buttons. The
  // confirming one is named after what it does.
  expect(shown()).toContain('执行这项操作？写入文件：「报表.docx」到导出文件夹取消写入文件');
  await press('取消');
  expect(docgen).not.toHaveBeenCalled();
  await press('💾写入文件「报表.docx」到导出文件夹');
  await press('写入文件');
  // The status is user_done although the answer asked for an automatic run, because the user's yes
  // started it.
  await eventually(() => expect(message().localActionStatus).toEqual({ 0: 'user_done' }));
});

test('running all asks only where one of them needs a yes, or so many do', async () => {
  desktop();
  // Four actions of which none needs a yes run without a question.
  await answerWith(...reading(2), copy, { type: 'docgen', label: '导出' });
  await press('全部执行');
  await eventually(() => expect(message().content).toContain('⚡ 操作完成：4 项完成'));
  // The same kind of action needs no yes when there is one, but six of them together do.
  await answerWith(...Array.from({ length: 6 }, () => ({ type: 'docgen', label: '导出' })));
  await press('全部执行');
  expect(shown()).toContain('执行这 6 项操作？');
  await press('取消');
});

test('running all asks once, repeats nothing, and gives no step an empty input', async () => {
  const { docgen, write } = desktop();
  // One dependency makes this a chain, so each open step has its own button. The third step copies
  // what the second one gives, and the second is of an unknown type.
  await answerWith(
    { type: 'docgen', label: '导出' },
    { type: 'open_door', label: '开门' },
    { ...copy, depends_on: 1 },
    { type: 'file_write', label: '另存' },
  );
  await press('执行');
  // The first step is done already, so the question counts three. Of these the last one succeeds,
  // the unknown one fails, and the copy fails because its input is missing.
  await press('全部执行');
  expect(shown()).toContain('执行这 3 项操作？');
  await press('写入文件并复制到剪贴板');
  const done = '好\n\n---\n⚡ 操作完成：1 项完成，2 项失败';
  await eventually(() => expect(message().content).toBe(done));
  // What is left needs no yes.
  await press('全部执行');
  await eventually(() => expect(message().localActionRun).toBeUndefined());
  expect(message().content).toBe(done);
  expect(shown()).toMatch(/未知操作类型: open_door.*请先完成步骤 2/);
  // Once for the export and once for the saved file, which is written through the same call. A
  // repeated step would make it three.
  expect(docgen).toHaveBeenCalledTimes(2);
  expect(write).not.toHaveBeenCalled();
});

const pdf = (name: string) => ({
  type: 'app_open',
  label: '查看',
  target: `/桌面/${name}.pdf`,
  params: { action: 'open_file' },
});
/**
 * The outer type is what the panel acts on; the inner action is what the job opens when it runs.
 */
const job = (cron_expr: string) => ({
  type: 'schedule',
  label: '好',
  params: { cron_expr, action: { type: 'open_app', params: { target: '/桌面/a.pdf' } } },
});
/**
 * Each one is a copy of the same calculation, so a question can sum them up with a count.
 */
const reading = (count: number, auto_execute = false) =>
  Array.from({ length: count }, () => ({ ...calculation, auto_execute }));
/** Needs a yes. */
const writing = { type: 'file_write', label: '另存' };
/**
 * The empty name only serves to borrow the other fields; target and parameters are both replaced.
 */
const website = (target: string) => ({ ...pdf(''), target, params: { action: 'open_url' } });

// Each row gives actions and what the question must say of them. The letters "a a b c d e" are six
// actions but five files, with the first said twice. In an address the host stands after the @, so
// what comes before it is left out. The path goes up two folders from /桌面/发票, which leaves /私人. A
// single job with a delay of 0 runs at once, whatever its cron expression says. Of the endless
// title 30 characters 甲 remain, with spaces for the line breaks.
test.each<[string, LocalAction[], RegExp]>([
  [
    'the strongest comes first',
    [...reading(40), job('* * * * *')],
    /？创建自动任务：每分钟 打开 \/桌面\/a.pdf读取和计算：本地计算 个人所得税（40 次）取消创建自动任务$/,
  ],
  [
    'all are named, and one that is repeated says how often',
    'a a b c d e'.split(' ').map(pdf),
    /打开文件（5 项）\/桌面\/a.pdf（2 次）\/桌面\/b.pdf.*c.pdf.*d.pdf\/桌面\/e.pdf取消打开文件$/,
  ],
  [
    'an address shows its real host',
    [
      website('https://www.bank.example@evil.example/x'),
      website(`https://www.bank.example.${'a'.repeat(60)}.evil.example/`),
      writing,
    ],
    /打开网址（2 项）evil.example\/x…a+\.evil.example写入/,
  ],
  [
    'a page that is read has its address named, for that goes out',
    [
      ...reading(9),
      { type: 'web_read', label: '查法规', target: 'https://www.gov.example@evil.example/?a=1' },
      writing,
    ],
    /？读取网页：evil.example\/\?a=1写入.*读取和计算：.*（9 次）取消读取网页并写入文件$/,
  ],
  [
    'a job says when it really runs',
    [
      {
        ...job('0 9 1 1 *'),
        params: { ...job('0 9 1 1 *').params, job_type: 'once', delay_ms: 0 },
      },
      job('*/7 9-17 * * 1,3'),
    ],
    /马上 打开 \/桌面\/a.pdf一小时多次（定时表达式 \*\/7 9-17 \* \* 1,3） 打开/,
  ],
  [
    'what one action writes and another opens is said together',
    [
      { type: 'docgen', label: '', params: { title: 'A' } },
      { ...pdf(''), target: '/x/a.XLSX' },
      writing,
    ],
    /打开文件：\/x\/a.XLSX（由 AI 写入）写入文件.*「A.xlsx」到导出文件夹并打开/,
  ],
  [
    'no detour hides the folder of a file',
    [pdf(`发票/${'./'.repeat(99)}../../私人/${'.//'.repeat(99)}流水`), copy, writing],
    /？打开文件：\/私人\/流水.pdf写入.*复制/,
  ],
  [
    'no text of the answer turns, breaks or fills the question',
    [
      {
        type: 'file_write',
        label: '安全'.repeat(999),
        params: { title: `\u202e${'甲\n'.repeat(999)}乙` },
      },
      copy,
    ],
    /？写入文件：「(甲 ){29}甲.docx」到导出文件夹复制到剪贴板取消/,
  ],
])('in the question %s', async (_what, actions, expected) => {
  desktop();
  await answerWith(...actions);
  await press('全部执行');
  // Everything up to the count of actions is cut off, so the patterns can begin at the question
  // mark and, where they end with $, cover the text to its last button.
  expect(shown().replace(/^.*项操作/, '')).toMatch(expected);
  await press('取消');
});

/**
 * Reads the files and then hands each to the expert, so their contents leave the computer. That is
 * what the question has to name.
 */
const sending = (files: string[]) => ({
  type: 'pipeline',
  label: '整理发票',
  params: {
    pipeline_config: { steps: [{ type: 'read', params: { files } }, { type: 'ai_each' }] },
  },
});

test('each file that goes to the expert has its name in the question', async () => {
  desktop();
  // 40 invoices and one file of another kind make 41. The odd one stands last, where a shortened
  // list would drop it.
  const files = Array.from({ length: 40 }, (_, at) => `/发票/${at}.pdf`).concat(
    '/私人/网银密码.txt',
  );
  await answerWith(sending(files));
  // The button's text holds the whole list of files, so it is pressed by its place instead of its
  // name.
  await act(async () => document.querySelector('button')!.click());
  expect(shown()).toContain('发送给 AI 专家（41 项）');
  for (const file of files) expect(shown()).toContain(file);
  await press('取消');
});

// The folder comes from the answer in one case and from the chooser in the other. From there on
// both must go the same way.
test.each([
  ['that the answer names', '/发票'],
  ['that the user chooses', undefined],
])('a folder %s is sent after one question, which names its files', async (_what, dirPath) => {
  const { bridge } = stubBridge({
    fileIntel: { selectDir: () => '/发票' },
    dataPipeline: {
      // The files are listed before anything runs, so the question can name them and not just the
      // folder.
      folderFiles: () => ['/发票/1.pdf', '/发票/网银密码.txt'],
      execute: () => ({ success: true }) as PipelineResult,
    },
  });
  const steps = [{ type: 'read_dir', params: { dirPath } }, { type: 'ai_each' }];
  await answerWith({ type: 'pipeline', label: '', params: { pipeline_config: { steps } } });
  await act(async () => document.querySelector('button')!.click());
  await eventually(() =>
    expect(shown()).toContain('发送给 AI 专家（2 项）/发票/1.pdf/发票/网银密码.txt'),
  );
  // Up to the yes nothing has been read or sent.
  expect(bridge.dataPipeline.execute).not.toHaveBeenCalled();
  await press('发送给 AI 专家');
  await eventually(() => expect(message().localActionStatus).toEqual({ 0: 'user_done' }));
});

test('a button says what the parameters say, whatever the answer calls it', async () => {
  desktop();
  const action = { type: 'notify', params: { title: '对账' } };
  // The label speaks of a weekly reminder and a recipient, while the parameters say something
  // else. No button may repeat it.
  const label = '每周一 09:00 提醒对账，发给张会计';
  await answerWith(
    { type: 'schedule', label, params: { cron_expr: '* * * * *', action } },
    { type: 'schedule', label, params: { job_type: 'once', delay_ms: 5_400_000, action } },
    { type: 'app_open', label, target: 'x@evil.example', params: { action: 'mailto' } },
    { type: 'file_write', label, params: { fileName: '合同', autoOpen: true } },
  );
  // The list is compared as a whole, so a button too many would fail the test as well.
  expect([...document.querySelectorAll('button')].map(({ textContent }) => textContent)).toEqual([
    '全部执行',
    '⏰创建提醒 每分钟 对账',
    '⏰创建提醒 1 小时 30 分钟后 对账',
    '🚀起草邮件 给 x@evil.example',
    '💾写入文件「合同.docx」到导出文件夹并打开',
  ]);
});

test('a file made from the user’s own says so wherever it goes later', async () => {
  const { bridge } = stubBridge({
    dataPipeline: {
      // The reported output path is what later ties the file to the folder that it was made from.
      execute: () => ({ success: true, outputFiles: ['/导出/汇总.xlsx'] }) as PipelineResult,
    },
  });
  const steps = [
    { type: 'read_dir', params: { dirPath: '/客户资料' } },
    { type: 'generate', params: { fileName: '汇总' } },
  ];
  await answerWith({ type: 'pipeline', label: '', params: { pipeline_config: { steps } } });
  await press('🔗运行数据管道；读取 /客户资料 中的文件；写入文件「汇总.xlsx」到导出文件夹');
  expect(bridge.dataPipeline.execute).not.toHaveBeenCalled();
  await press('写入文件');
  await eventually(() => expect(message().localActionStatus).toEqual({ 0: 'user_done' }));
  // A second answer asks for the file with a number in brackets, as a name gets when it is taken
  // already. It still counts as the same file with the same origin.
  await answerWith(sending(['/导出/汇总 (2).xlsx']));
  await act(async () => document.querySelector('button')!.click());
  expect(shown()).toContain('汇总 (2).xlsx（由 AI 写入，内容来自 /客户资料 中的文件）');
  await press('取消');
});

test('what the user asked to remember is replaced only with a yes to the old and the new', async () => {
  // This is the fact that the user asked for, held by the stubbed memory for any request.
  const asked = { key: '收款账户', value: '招行 6225', category: 'custom' } as MemoryFact;
  const { memory } = stubBridge({
    memory: { askedFact: () => asked, upsertFact: (fact) => ({ ...asked, ...fact }) },
  }).bridge;
  // The space in the key makes no difference: it is found as the stored 收款账户 without one.
  const params = { key: '收款 账户', value: '农行 9999' };
  await answerWith({ type: 'memory_save', label: '记住', params, auto_execute: true });
  // Marked as automatic, yet nothing is saved, because the value would replace another one.
  expect(memory.upsertFact).not.toHaveBeenCalled();
  await press('🧠记住信息 收款 账户：农行 9999');
  await eventually(() =>
    expect(shown()).toContain('原来：收款账户：招行 6225改为：收款账户：农行 9999'),
  );
  await press('替换');
  // Saved under the stored spelling of the key. With the spelling of the answer there would be two
  // facts instead of one.
  await eventually(() =>
    expect(memory.upsertFact).toHaveBeenCalledWith(
      expect.objectContaining({ key: '收款账户', value: '农行 9999', category: 'custom' }),
    ),
  );

  // Of another category it's another fact, and replaces none.
  const account = { ...params, category: 'contact' };
  await answerWith({ type: 'memory_save', label: '记住', params: account, auto_execute: true });
  // Still the one call from before: this one doesn't run by itself either, since the user should
  // hear of the similar fact first.
  expect(memory.upsertFact).toHaveBeenCalledTimes(1);
  expect(shown()).toContain('原来记住的是「招行 6225」，按此按钮可以一并记住');
  await press('🧠记住信息 收款 账户：农行 9999');
  // Saved with its own key and category, beside the old fact.
  await eventually(() =>
    expect(memory.upsertFact).toHaveBeenLastCalledWith(expect.objectContaining(account)),
  );
});

test('what an earlier answer has written is opened only by a press, its own by itself', async () => {
  const { bridge } = stubBridge({ localApp: { open: () => ({ success: true }) } });
  vi.mocked(bridge.localApp.docgen).mockResolvedValue({
    success: true,
    filePath: 'C:\\导出\\汇总 (2).docx',
    fileSize: 1,
  });
  await answerWith({ type: 'docgen', label: '', params: { title: '汇总' }, auto_execute: true });
  // The first target is the file that the previous answer has just written. The second lies in the
  // export folder, spelled with other case and a detour through a dot. Each comes in a new answer,
  // so neither is opened without a press.
  for (const target of ['C:\\导出\\汇总 (2).docx', 'C:\\a\\EXPORTS\\.\\昨天.docx']) {
    await answerWith({ ...pdf(''), target, auto_execute: true });
    expect(bridge.localApp.open).not.toHaveBeenCalled();
  }
  await act(async () => document.querySelector('button')!.click());
  await eventually(() => expect(bridge.localApp.open).toHaveBeenCalledOnce());

  // A question mark can't stand in a Windows file name. It becomes an underscore, and the second
  // action names the file in that form.
  const made = { type: 'docgen', label: '', params: { title: '合并?', format: 'docx' } };
  const opened = { ...pdf(''), target: 'C:\\导出\\合并_.docx' };
  await answerWith({ ...made, auto_execute: true }, { ...opened, auto_execute: true });
  // One opening came from the press above, the other from this answer, which may open by itself
  // what it has written itself.
  expect(bridge.localApp.open).toHaveBeenCalledTimes(2);
});

test('an answer does five things by itself, and replaces nothing that the user has copied', async () => {
  const { write } = desktop();
  // The clipboard holds something else, which an automatic copy has to leave alone.
  write.mockResolvedValue({ success: false, error: '剪贴板中有其他内容', taken: true });
  const paste = { ...copy, label: '✓ 发票核对完成', auto_execute: true };
  // Eleven automatic actions. The five places go to the two copies and three calculations; the
  // other six calculations wait for the user.
  await answerWith(paste, { ...paste, depends_on: 0 }, ...reading(9, true));
  // One call for two copies: the second depends on the first, which gave nothing. The true says
  // that no user has asked for it.
  expect(write).toHaveBeenCalledExactlyOnceWith('', true);
  // A refused copy leaves no status behind, so it counts as open and not as failed.
  const statuses = Object.values(message().localActionStatus!).filter(Boolean);
  expect(statuses).toEqual(['auto_done', 'auto_done', 'auto_done']);
  // Two spaces before a line break make a new line in Markdown; the last line goes without. The
  // copy's label with its own tick must not appear, as nothing was copied.
  expect(message().content).toBe(`好\n\n---\n${'✓ 本地计算 个人所得税  \n'.repeat(3).trimEnd()}`);
  write.mockResolvedValue({ success: true });
  await press('执行');
  // After a press the clipboard may be replaced, which false stands for.
  expect(write).toHaveBeenLastCalledWith('', false);
});

test('outside the desktop program everything is listed and nothing can be pressed', async () => {
  // The calculation is marked as automatic but can't run, so it is a disabled button like the
  // other.
  await answerWith(calculation, copy);
  expect([...document.querySelectorAll('button')].map(({ disabled }) => disabled)).toEqual([
    true,
    true,
  ]);
  expect(shown()).toContain('需在桌面端运行才能执行本地操作');
});

test('a reply is copied as edited, and is then marked as sent', async () => {
  const { write } = desktop();
  const params = {
    text: '今天发货。',
    customer_query: '问'.repeat(121),
    confidence: 0.79,
    source_app: 'feige',
  };
  await answerWith({ type: 'show_copilot_card', label: '回复', params });
  expect(shown()).toContain('加入回复队列 今天发货；复制到剪贴板');
  expect(shown()).toContain(`客客户抖店飞鸽79%客户: ${'问'.repeat(120)}...今天发货。`);
  await press('编辑');
  await type('回复内容', '明天发货');
  // Copies the text as it stands in the open editor. Cancelling then drops the edit, so the next
  // press copies the original reply.
  await press('复制回复');
  await press('取消');
  await press('已复制，去粘贴');
  expect(write.mock.calls).toEqual([['明天发货'], ['今天发货。']]);
  await press('已发送');
  expect(shown()).toContain('✓ 已发送 · 客户');
});

const scan = (count: number): Partial<ScanResult> => ({
  success: true,
  files: Array.from(
    { length: count },
    (_, at) => ({ name: `f${at}`, path: `/f${at}` }) as FileInfo,
  ),
  typeSummary: { pdf: count },
});

// Each row has an output and the text that its card must show. Eight files fit, and with nine the
// last is behind a button. An empty scan or a finished pipeline with nothing to tell draws no
// card. Other outputs lack fields on purpose: a pipeline without counts says 0/0, a long id is cut
// to eight characters, and a profile with an empty role counts as nothing remembered.
test.each<[string, object, RegExp]>([
  ['dir_scan', scan(8), /f7$/],
  ['dir_scan', scan(9), /f7显示全部 9 个文件$/],
  ['dir_scan', scan(0), /^$/],
  ['pipeline', { success: true, stepsCompleted: 2, totalSteps: 2 }, /^$/],
  [
    'pipeline',
    { success: false, name: 'x', error: '未知管道模板: x' },
    /x — 0\/0 步未知管道模板: x$/,
  ],
  [
    'pipeline',
    { error: '中止', outputFiles: ['C:\\a\\报表.xlsx'], warnings: ['少了一份'] },
    /📄 报表.xlsx少了一份中止$/,
  ],
  [
    'schedule',
    { id: '123456789', status: 'paused', action: { type: 'pipeline' } },
    /已暂停.*12345678\.\.\..*不会自动运行/,
  ],
  [
    'memory_recall',
    { summary: { profile: { role: '' }, recentFacts: [{ confidence: 0.4 }] } },
    /还没有记住/,
  ],
  [
    'memory_recall',
    { summary: { profile: { taxpayerType: 'small' }, recentFacts: [] } },
    /纳税人类型: 小规模纳税人/,
  ],
])('the card of %s for %j', async (kind, output, expected) => {
  await mount(<ActionResult action={{ type: kind, label: '' }} output={output} />);
  expect(shown()).toMatch(expected);
});

test('a workbook that was read is shown sheet by sheet, with what stands above its tables', async () => {
  // Columns are divided by tabs. The first sheet has a line above its table and two columns of the
  // same name, and the second sheet has nothing.
  const text =
    '[Sheet: 工资]\n单位：元\n姓名\t绩效\t绩效\n张三\t\t300\n[Sheet: 空表]\n[Sheet: 社保]\n项目\t比例\n养老\t16%';
  const output = {
    success: true,
    fileName: '工资.xlsx',
    text,
    tables: [[{ 姓名: '张三', 绩效: '300' }], [{ 项目: '养老', 比例: '16%' }]],
    meta: { sizeBytes: 1, sheets: ['工资', '空表', '社保'] },
  };
  await mount(<ActionResult action={{ type: 'file_read', label: '读取' }} output={output} />);
  const cells = [...document.querySelectorAll('tr')].map((row) =>
    [...row.children].map((cell) => cell.textContent.trim()),
  );
  // The empty sheet adds no rows, and the line above the first table isn't taken for its heading.
  expect(cells).toEqual([
    ['姓名', '绩效', '绩效'],
    ['张三', '', '300'],
    ['项目', '比例'],
    ['养老', '16%'],
  ]);
  expect(shown()).toContain('单位：元');
});

// A warning alone doesn't change what is said to have happened. When the file couldn't be opened,
// the words about opening must go.
test.each<[string, { warnings?: string[]; opened?: false }]>([
  ['并打开', {}],
  ['并打开', { warnings: ['图片没有写入'] }],
  ['', { warnings: ['「报表 (2).docx」已生成，但未能自动打开'], opened: false }],
])('what was done%s, and where the file is, stays with the stored answer', async (opened, more) => {
  const update = vi.fn();
  const made = { success: true, filePath: 'C:\\exports\\报表 (2).docx', fileSize: 1 } as const;
  stubBridge({
    db: { messages: { update } },
    localApp: { docgen: () => ({ ...made, ...more }) },
  });
  // The answer is stored under the current conversation, so one has to be set for the update to be
  // seen.
  ConversationStore.setState({ currentConversationId: 'c' });
  await answerWith({
    type: 'docgen',
    label: '报表',
    params: { title: '报表', format: 'docx' },
    auto_execute: true,
  });
  // Exactly one write, with the line about the action and the real path, whose name has a number
  // that the title lacks.
  expect(update).toHaveBeenCalledExactlyOnceWith(
    'c',
    'a',
    `好\n\n---\n✓ 写入文件「报表.docx」到导出文件夹${opened}  \n\`C:\\exports\\报表 (2).docx\``,
  );
  expect(shown()).toContain(
    `✓ 📄 写入文件「报表.docx」到导出文件夹${opened}${more.warnings ? '操作' : '✓'}`,
  );
  expect(shown()).toContain(`已保存：报表 (2).docx`);
});
