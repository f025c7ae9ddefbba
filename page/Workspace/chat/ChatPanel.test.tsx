/*
 * Tests the chat panel through DOM events on its text field, with the sending function mocked, so
 * that most tests look at which question reached it. Each test starts with one mounted panel. The
 * stores are shared by all tests, so the draft, the messages and the user are cleared after each
 * one. The helpers for typing and pressing keys wait for React's updates, so the next line can
 * look at the result directly.
 */
import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { getSolution } from '#page/solutions/index.ts';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { refusal, stubService } from '#page/testing/stub-service.ts';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import { ChatPanel } from './ChatPanel.tsx';
import { sendChatMessage } from './engine/send.ts';
import { ConversationStore } from './stores/conversation-store.ts';
import { DraftStore } from './stores/draft-store.ts';
import { ChatMessageStore } from './stores/message-store.ts';

// Vitest moves this call above the imports, so the panel already gets the mocked function when it
// is loaded.
vi.mock(import('./engine/send.ts'));
const send = vi.mocked(sendChatMessage);

const solution = getSolution('law-firm')!;
const field = () => document.querySelector('textarea')!;
/**
 * React puts its own value property on the element to notice changes. Setting the text through the
 * prototype's setter goes round that, so the input event that follows counts as a real change.
 */
const nativeValue = Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')!;
const type = (text: string, inputType = 'insertText') =>
  act(async () => {
    nativeValue.set!.call(field(), text);
    field().dispatchEvent(new InputEvent('input', { bubbles: true, inputType }));
  });
const key = (name: string, more: KeyboardEventInit = {}) =>
  act(async () => {
    // Cancelable, so that a handler can prevent what the key does by default, as with a real key
    // press.
    const event = new KeyboardEvent('keydown', {
      key: name,
      bubbles: true,
      cancelable: true,
      ...more,
    });
    field().dispatchEvent(event);
  });
const questions = () => send.mock.calls.map(([question]) => question);
const options = () => [...document.querySelectorAll('[role=option]')];

beforeEach(async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  await mount(<ChatPanel solution={solution} tab="chat" />);
});
afterEach(() => {
  // A reset also drops implementations and rejections that are still queued, so those of one test
  // don't reach the next.
  send.mockReset();
  DraftStore.getState().clearDraft();
  ChatMessageStore.setState({ messages: [], isLoading: false });
  useAuthStore.setState({ user: null });
});

test('Enter sends, but not what an input method is still at work on', async () => {
  await type('shiyongqi');
  await key('Enter', { isComposing: true });
  // While an input method is at work, browsers give key code 229. Some send it for the confirming
  // Enter without isComposing, so both signs are tried.
  await key('Enter', { keyCode: 229 });
  await key('Enter', { shiftKey: true });
  expect(send).not.toHaveBeenCalled();
  await type('  试用期多长？ ');
  await key('Enter');
  expect(questions()).toEqual(['试用期多长？']);
  expect(field().value).toBe('');
});

test('a text waits for the answer before, and comes back when it could not be sent', async () => {
  // With an answer still loading, Enter does nothing and the text stays. That is why the second
  // Enter below needs no new typing.
  ChatMessageStore.getState().setLoading(true);
  await type('下一个问题');
  await key('Enter');
  expect(send).not.toHaveBeenCalled();

  await act(async () => ChatMessageStore.getState().setLoading(false));
  // The rejection counts for one call. The field has to hold the text again, and the notice has to
  // show.
  send.mockRejectedValueOnce(new Error('no'));
  await key('Enter');
  expect(field().value).toBe('下一个问题');
  expect(shown()).toContain('发送失败，请重试');
});

test('a question of the welcome screen takes the files along and leaves the text begun', async () => {
  const files = [{ file: new File(['1'], '发票.pdf'), name: '发票.pdf', type: 'application/pdf' }];
  await act(async () => DraftStore.getState().setAttachments(files));
  await type('没写完');
  const { label, prompt } = solution.scenarios![0]!;
  const tile = [...document.querySelectorAll('button')].find((one) =>
    one.textContent?.includes(label),
  );
  await act(async () => tile!.click());
  // The name of the file follows the prompt after an empty line, and the file itself goes along as
  // an option. The unfinished draft stays, while the attachments are used up.
  expect(send).toHaveBeenCalledExactlyOnceWith(`${prompt}\n\n📎 发票.pdf`, solution, undefined, {
    files,
  });
  expect(DraftStore.getState()).toMatchObject({ draft: '没写完', attachments: [] });

  await act(async () => DraftStore.getState().setAttachments(files));
  // The tile has taken the first files, so they were attached again. Without a text, a fixed
  // sentence stands before their names.
  await type('');
  await key('Enter');
  expect(questions().at(-1)).toBe('请处理以下文件：\n📎 发票.pdf');
});

test('files dropped or pasted anywhere go with the question; what can’t is named with its reason', async () => {
  const hand = (kind: 'drop' | 'paste', files: File[], text = '') =>
    act(async () => {
      // A drop carries its files in dataTransfer, a paste in clipboardData. One object serves as
      // both, so the same helper can imitate either.
      const data = { files, types: ['Files'], getData: () => text };
      const event = new Event(kind, { bubbles: true, cancelable: true });
      field().dispatchEvent(Object.assign(event, { dataTransfer: data, clipboardData: data }));
    });
  const names = () => DraftStore.getState().attachments.map(({ name }) => name);
  const large = new File(['1'], '大.pdf');
  // The size is a getter on the prototype, so an own property hides it: 21 × 2^20 bytes are 21 MB,
  // over the limit of 20, without making such a file.
  Object.defineProperty(large, 'size', { value: 21 * 2 ** 20 });
  const all = ['合同.docx', '流水.XLS', '方案.pptx', '空.txt'].map(
    (name) => new File(name === '空.txt' ? [] : ['1'], name),
  );
  await hand('drop', [...all, large]);
  // Two of five are taken. The upper-case ending of the second shows that case doesn't matter
  // there.
  expect(names()).toEqual(['合同.docx', '流水.XLS']);
  // A clipboard that holds text beside an image counts as text: the number stays at two, and no
  // toast appears for the image.
  await hand('paste', [new File(['1'], 'image.png')], '一段复制的文字');
  expect(names()).toHaveLength(2);
  // Two are attached already, so of these nine the first eight fill the list to ten, and 8.png is
  // the one turned away.
  await hand(
    'paste',
    Array.from({ length: 9 }, (_, at) => new File(['1'], `${at}.png`)),
  );
  expect(names()).toHaveLength(10);
  expect(ToastStore.getState().toasts.map(({ message }) => message)).toEqual([
    '「方案.pptx」未添加：只支持 Word、Excel、PDF、图片、CSV 和文本文件',
    '「空.txt」未添加：文件是空的',
    '「大.pdf」未添加：超过 20MB',
    '「8.png」未添加：一次最多 10 个文件',
  ]);
});

test('what another panel asks is sent once, however many places show the chat', async () => {
  // A second panel beside the one already mounted. Both see the pending prompt, but the first to
  // consume it leaves nothing for the other.
  await mount(<ChatPanel solution={solution} tab="chat" />);
  await act(async () => WorkspaceNavStore.getState().navigateToChat('分析这份报表'));
  expect(questions()).toEqual(['分析这份报表']);
});

test('a new matter begins its own conversation, any other question goes on in the open one', async () => {
  const asked: (string | null)[] = [];
  send.mockImplementation(async () => {
    // The id is noted at the moment of sending, which shows that the new conversation begins
    // before the question goes out, not after.
    asked.push(ConversationStore.getState().currentConversationId);
  });
  ConversationStore.setState({ currentConversationId: '甲公司' });
  await act(async () => WorkspaceNavStore.getState().navigateToChat('分析本案'));
  await act(async () => WorkspaceNavStore.getState().navigateToChat('新建案件', true));
  expect(asked).toEqual(['甲公司', null]);
});

test('a slash brings up the commands, all of it by keyboard', async () => {
  await type('/');
  expect(options()).toHaveLength(solution.slashCommands.length);
  const withTool = solution.slashCommands.findIndex(({ toolId }) => toolId);
  // The first command is marked from the start, so an index of 2 takes two presses.
  for (let step = 0; step < withTool; step += 1) await key('ArrowDown');
  await key('Enter', { isComposing: true });
  expect(send).not.toHaveBeenCalled();
  await key('Enter');
  // A command with a tool is sent at once, as its description or, without one, its label.
  const { description, label } = solution.slashCommands[withTool]!;
  expect(questions()).toEqual([description ?? label]);
  expect(field().value).toBe('');

  const noTool = solution.slashCommands.find(({ toolId }) => !toolId)!;
  await type(noTool.cmd!);
  await key('Enter');
  // A command without a tool puts its label and a space into the field, for the user to write on,
  // and the list closes.
  expect(field().value).toBe(`${noTool.label} `);
  expect(options()).toEqual([]);
});

test('a text that only looks like a command can still be sent', async () => {
  await type('/没有这个');
  await key('Enter');
  expect(send).not.toHaveBeenCalled();
  // The slash keeps the command list in charge of Enter even when nothing matches. Escape gives
  // the key back to sending.
  await key('Escape');
  await key('Enter');
  expect(questions()).toEqual(['/没有这个']);
});

test('the bare /calc opens the tools; with a question it is sent', async () => {
  await type('/calc 标的额 50 万的诉讼费');
  await key('Enter');
  expect(questions()).toEqual(['/calc 标的额 50 万的诉讼费']);
  expect(WorkspaceNavStore.getState().activeTab).not.toBe('tools');

  // A space after the command is no question yet. The send counted at the end is the one from the
  // first half.
  await type('/calc ');
  await key('Enter');
  expect(WorkspaceNavStore.getState().activeTab).toBe('tools');
  expect(field().value).toBe('');
  expect(send).toHaveBeenCalledOnce();
});

test('a draft never lies in local storage, and another user doesn’t find it', async () => {
  const signIn = (email: string) =>
    act(async () => useAuthStore.setState({ user: { name: '', email } }));
  await signIn('a@kiv.example');
  await type('客户的秘密');
  // All entries are searched, whatever their key, so a draft stored under another name would be
  // found too.
  expect(JSON.stringify(Object.entries(localStorage))).not.toContain('客户的秘密');
  await signIn('b@kiv.example');
  expect(field().value).toBe('');
});

test('whoever looks after the service can ask for its health', async () => {
  useAuthStore.setState({ user: { name: '何', email: 'h@kiv.example', role: 'kiv_staff' } });
  // The duration of 3.6 is rounded to 4ms. The message holds a pipe and a line break, which would
  // both tear a Markdown table row: the cell must still show the pipe, and a space for the break.
  const checks = [
    { name: '知识库', status: 'warn', duration_ms: 3.6, message: 'C:\\库\\|甲\n较慢' },
  ];
  stubService({ 'GET /api/legal/doctor': { agent: 'legal', overall: 'ok', checks } });
  // A beginning is enough: the list offers the matching command, and Enter takes it.
  await type('/doc');
  await key('Enter');
  await eventually(() => {
    const content = ChatMessageStore.getState().messages.at(-1)?.content;
    expect(content).toContain('✅ OK　|　**耗时：** 0ms');
    const cells = [...document.querySelectorAll('td')].map(({ textContent }) => textContent);
    expect(cells).toEqual(['知识库', '⚠️ warn', '4ms', 'C:\\库\\|甲 较慢']);
  });
  stubService({ '*': refusal(503) });
  await type('/doctor');
  await key('Enter');
  await eventually(() =>
    expect(ChatMessageStore.getState().messages.at(-1)).toMatchObject({
      content: '❌ 诊断失败：HTTP 503，服务暂时出错，请稍后再试',
      streaming: false,
    }),
  );
  // The check writes its answer into the messages by itself and doesn't go through the mocked
  // sending.
  expect(send).not.toHaveBeenCalled();
});

test('a dictated or pasted text may be too long: it is kept, can be shortened, and then be sent', async () => {
  // The counter appears at 300 characters, so 299 must show none.
  await type('一'.repeat(299));
  expect(shown()).not.toContain('/ 4,000');
  await type('一'.repeat(300));
  expect(shown()).toContain('300 / 4,000');
  // Set through the store, as a text that isn't typed: 4010 − 4000 leaves 10 too many.
  await act(async () => DraftStore.getState().setDraft('一'.repeat(4010)));
  expect(shown()).toContain('已超出 10 字');
  await key('Enter');
  expect(send).not.toHaveBeenCalled();
  // 42,000 − 4,000 = 38,000 too many. The field keeps the whole text, so the user can choose what
  // to cut.
  await type('一'.repeat(42_000), 'insertFromPaste');
  expect(shown()).toContain('已超出 38000 字，请删减后发送；整份文件请用 📎 上传');
  await type('一'.repeat(4009));
  expect(field().value).toHaveLength(4009);
  // Exactly 4000 is still allowed.
  await type('一'.repeat(4000));
  await press('send message');
  expect(send).toHaveBeenCalledOnce();
});
