/*
 * Runs the conversation store together with the real message, draft, solution and sign-in stores;
 * only the bridge to the back end is stubbed. The tests cover what is written for a conversation,
 * what comes back when it is opened, and what moves along when the conversation, the solution or
 * the user changes. Conversations are opened through the store's own methods, since these also set
 * messages aside, pass the chat to an agent and move the draft.
 */
import { expect, test, vi } from 'vitest';
import type { ConversationRow, MessageRow } from '#bridge/storage.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { startFresh } from '#page/session/fresh-start.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import '#page/solutions/index.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { ConversationStore } from './conversation-store.ts';
import { DraftStore } from './draft-store.ts';
import { ChatMessageStore } from './message-store.ts';

test('the first question names a conversation, as far as there is room', async () => {
  const updateTitle = vi.fn();
  stubBridge({
    db: { conversations: { create: vi.fn(), updateTitle }, messages: { add: vi.fn() } },
  });
  const thirty = '问'.repeat(30);
  // Thirty characters fit whole and a thirty-first is replaced by an ellipsis. In the third the
  // paper clip takes two code units, the 30th and 31st, so a plain cut at 30 would leave half of
  // it; it has to go entirely.
  const questions = [thirty, `${thirty}？`, `${'问'.repeat(29)}📎 合同.pdf`];
  for (const [index, content] of questions.entries()) {
    const conversationId = await ConversationStore.getState().createConversation(
      `${index}`,
      '律师',
    );
    const message = { id: `${index}`, conversationId, role: 'user', content } as const;
    ConversationStore.getState().persistMessage(message);
    // persistMessage returns nothing to wait for, and the title is written only after the message
    // itself has been stored.
    await vi.waitFor(() => expect(updateTitle).toHaveBeenCalledTimes(index + 1));
  }
  const titles = updateTitle.mock.calls.map(([, title]) => title as string);
  expect(titles).toEqual([thirty, `${thirty}…`, `${'问'.repeat(29)}…`]);
});

test('a stored answer opens with its sources as they came, and without what is no list', async () => {
  // A proper list, a text that breaks off and an object. Only the first is kept, and the null
  // inside it stays, so single entries aren't sorted out at this point.
  const rows = ['[null,{"ref":"第 87 条","chunk_id":7}]', '[{', '{}'].map(
    (sources) => ({ role: 'assistant', content: '答', sources }) as MessageRow,
  );
  stubBridge({ db: { messages: { list: () => rows } } });
  await ConversationStore.getState().resumeConversation('stored');
  expect(ChatMessageStore.getState().messages.map(({ sources }) => sources)).toEqual([
    [null, { ref: '第 87 条', chunk_id: 7 }],
    undefined,
    undefined,
  ]);
});

test('all conversations can be reached, fifty at a time, also when one was used meanwhile', async () => {
  const rows = Array.from({ length: 120 }, (_, at) => ({ id: `${at}` }) as ConversationRow);
  // Hands out pages as the back end would: the store passes no offset at first, then the number of
  // conversations it has listed.
  const list = async (_: string, after = 0) => rows.slice(after, after + 50);
  stubBridge({ db: { conversations: { list } } });
  const { loadConversations, loadOlder } = ConversationStore.getState();
  await loadConversations('s');
  rows.unshift(...rows.splice(10, 1));
  await loadOlder('s');
  // A full page means there may be more: 100 of 120 are listed now. The next page brings only 20,
  // which ends it.
  expect(ConversationStore.getState()).toMatchObject({ hasOlder: true });
  await loadOlder('s');
  const { conversations, hasOlder } = ConversationStore.getState();
  expect(new Set(conversations.map(({ id }) => id))).toHaveLength(conversations.length);
  expect([conversations.length, hasOlder]).toEqual([120, false]);
});

test('pressing the conversation on the screen leaves it as it is, with its actions and results', async () => {
  stubBridge({
    db: { messages: { list: () => [{ role: 'assistant', content: '答' } as MessageRow] } },
  });
  const { resumeConversation } = ConversationStore.getState();
  await resumeConversation('open');
  // This answer exists only on the screen. Reading the conversation again would lose it, so the
  // second opening has to return before it touches anything.
  ChatMessageStore.getState().addMessage({ role: 'assistant', content: '新的', agentRole: '律师' });
  await resumeConversation('open');
  expect(ChatMessageStore.getState().messages.map(({ content }) => content)).toEqual([
    '答',
    '新的',
  ]);
});

test('an answer’s buttons are still there after a look at another conversation', async () => {
  stubBridge();
  const { resumeConversation, startNewConversation } = ConversationStore.getState();
  await resumeConversation('甲');
  // The stub holds no messages, so these buttons can come back only from what was set aside on
  // leaving, not from the database.
  const localActions = [{ type: 'schedule', label: '提醒开庭' }];
  ChatMessageStore.getState().addMessage({
    role: 'assistant',
    content: '按下面的按钮',
    localActions,
  });
  startNewConversation();
  expect(ChatMessageStore.getState().messages).toEqual([]);
  await resumeConversation('甲');
  expect(ChatMessageStore.getState().messages).toMatchObject([{ localActions }]);
});

test('an opened conversation goes on with who answered last, a new one with the first of the team', async () => {
  // The last answer decides, not the first: its role is the seventh in this solution's team, hence
  // index 6. Without a role to look for, the choice falls back to index 0.
  const rows = ['理赔顾问', '团险销售顾问'].map(
    (agent_role) => ({ role: 'assistant', content: '答', agent_role }) as MessageRow,
  );
  stubBridge({ db: { messages: { list: () => rows } } });
  const { setSolution } = useSolutionStore.getState();
  setSolution('insurance-operations');
  await ConversationStore.getState().resumeConversation('quote');
  expect(useSolutionStore.getState().currentAgentIndex).toBe(6);
  ConversationStore.getState().startNewConversation();
  expect(useSolutionStore.getState().currentAgentIndex).toBe(0);
});

test('files that weren’t sent go to no other solution’s experts; typed text stays', async () => {
  stubBridge();
  const { setSolution } = useSolutionStore.getState();
  const { resumeConversation, startNewConversation } = ConversationStore.getState();
  // Signing in as someone else is what makes the stores start afresh for another user.
  const enter = (name: string) =>
    useAuthStore.getState().setUser({ name, email: `${name}@kiv.example` });
  const pick = (name: string) =>
    DraftStore.getState().setAttachments([{ file: new File(['1'], name), name, type: '' }]);
  // Files at hand and those known only as missing are counted together, so a file can't slip
  // through by changing from one to the other.
  const files = () => {
    const { attachments, missing } = DraftStore.getState();
    return [...attachments.map(({ name }) => name), ...missing];
  };
  // What is stored for the first user, whoever is signed in at the moment.
  const listed = () => zideverBridge!.lists.read('chat_draft_files', 'a@kiv.example');
  enter('a');
  setSolution('finance-tax-service');
  pick('底稿.pdf');
  // The first file was picked before a conversation was opened, so the change of solution is tried
  // with a composer that has already moved between conversations.
  await resumeConversation('甲');
  pick('账簿.pdf');
  DraftStore.getState().setDraft('请核对');
  setSolution('law-firm');
  expect([DraftStore.getState().draft, files()]).toEqual(['请核对', []]);

  // Leaving a solution and choosing the same one again isn't a change, and neither a new
  // conversation nor a restored backup may cost the user the file.
  pick('合同.pdf');
  useSolutionStore.getState().clearSolution();
  setSolution('law-firm');
  startNewConversation();
  startFresh('backup');
  expect(files()).toEqual(['合同.pdf']);
  // Storing happens in the background; the file has to be in the list before another user signs
  // in, because it is looked for there afterwards.
  await vi.waitFor(async () => expect(await listed()).toContain('合同'));

  // Whoever worked here meanwhile did so in another solution.
  enter('b');
  setSolution('finance-tax-service');
  enter('a');
  // The files are found again although the solution on the screen is still the one the other user
  // chose; going back to their own solution then keeps them.
  await vi.waitFor(() => expect(files()).toEqual(['合同.pdf']));
  setSolution('law-firm');
  expect(files()).toEqual(['合同.pdf']);

  // As after a restart, with another solution chosen before the files are found
  enter('b');
  enter('a');
  // Nothing is awaited after signing in, so the solution is chosen before the stored files have
  // been read.
  setSolution('finance-tax-service');
  // The emptied list shows that the late files were dropped for good and not merely hidden; the
  // typed text has outlasted every change.
  await vi.waitFor(async () => expect(await listed()).toBe('{}'));
  expect([DraftStore.getState().draft, files()]).toEqual(['请核对', []]);
});
