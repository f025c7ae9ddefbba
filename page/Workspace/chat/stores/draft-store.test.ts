/*
 * Checks that unsent text and files come back to their own account and conversation. No real
 * restart takes place: switching accounts with `enter` empties the store's state and reads it back
 * through the stubbed bridge, by the same path as a start. That state outlives a test, so each one
 * begins by entering an account of its own. What is read back arrives later, hence the
 * `vi.waitFor` around many checks.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { changeDraft, DraftStore } from './draft-store.ts';

beforeEach(() => void stubBridge());

const enter = (name: string) =>
  useAuthStore.getState().setUser({ name, email: `${name}@kiv.example` });
const { setDraft, clearDraft } = DraftStore.getState();
const shown = () => DraftStore.getState().draft;

test('a question that wasn’t sent comes back for its account alone, and not once it was sent', async () => {
  enter('a');
  setDraft('甲方的底线是 80 万');
  enter('b');
  expect(shown()).toBe('');
  setDraft('乙');
  enter('a');
  await vi.waitFor(() => expect(shown()).toBe('甲方的底线是 80 万'));
  enter('b');
  await vi.waitFor(() => expect(shown()).toBe('乙'));
  // An emptied composer is stored at once, without the 500 ms that typed text waits, so the sent
  // question is gone before the next switch.
  clearDraft();
  enter('a');
  await vi.waitFor(() => expect(shown()).toBe('甲方的底线是 80 万'));
  enter('b');
  expect(await zideverBridge!.lists.read('chat_draft', 'b@kiv.example')).toBe('');
});

test('what is typed while the stored text comes stands below it', async () => {
  enter('c');
  setDraft('上次的');
  enter('d');
  enter('c');
  // Typed before the read for 'c' has come back: the stored text is joined in front of it with a
  // line break instead of replacing it.
  setDraft('新的');
  await vi.waitFor(() => expect(shown()).toBe('上次的\n新的'));
});

test('after a restart the files are there again or named, for their account alone', async () => {
  const [contract, picture] = ['合同.pdf', '截图.png'].map((name) => ({
    file: new File(['1'], name),
    name,
    type: '',
  }));
  stubBridge({
    attachments: {
      // Only the PDF gets a note of its place. The picture gets null, is kept by name alone and so
      // can only come back as missing.
      note: (at) =>
        (zideverFiles![at] as File[]).map(({ name }) => (/pdf/.test(name) ? name : null)),
      find: (at, notes) => {
        // An input's `files` accepts no plain array, so the property is defined anew on the
        // element.
        Object.defineProperty(zideverFiles![at], 'files', { value: [contract!.file] });
        return notes.map(() => true);
      },
    },
  });
  enter('g');
  DraftStore.getState().setAttachments([contract!, picture!]);
  const stored = () => zideverBridge!.lists.read('chat_draft_files', 'g@kiv.example');
  await vi.waitFor(async () => expect(await stored()).toContain('合同'));
  enter('h');
  await vi.waitFor(() =>
    expect(zideverBridge!.lists.read).toHaveBeenCalledWith('chat_draft_files', 'h@kiv.example'),
  );
  expect(DraftStore.getState()).toMatchObject({ attachments: [], missing: [] });

  enter('g');
  await vi.waitFor(() =>
    expect(DraftStore.getState()).toMatchObject({
      attachments: [{ file: contract!.file, name: '合同.pdf' }],
      missing: ['截图.png'],
    }),
  );
  DraftStore.getState().setAttachments([contract!, picture!]);
  expect(DraftStore.getState().missing, 'added again').toEqual([]);
  clearDraft();
  // Without files the solution's id is left out as well, which leaves an empty object.
  await vi.waitFor(async () => expect(await stored()).toBe('{}'));
  expect(Object.keys(zideverFiles!)).toEqual([]);
});

test('what was begun in a new conversation is there after a restart, also when another one was open', async () => {
  enter('i');
  setDraft('新客户的');
  changeDraft(null, '甲');
  enter('j');
  enter('i');
  await vi.waitFor(() => expect(shown()).toBe('新客户的'));
  // '新客户的' goes aside under the empty key again, while '甲公司的' is stored as the composer's text.
  // After the switch the composer is already filled, so the first stays aside until
  // `changeDraft(null, '乙')` joins both.
  changeDraft(null, '甲');
  setDraft('甲公司的');
  enter('j');
  enter('i');
  await vi.waitFor(() => expect(shown(), 'two clients’ texts stay apart').toBe('甲公司的'));
  changeDraft(null, '乙');
  expect(shown()).toBe('');
  changeDraft('乙', null);
  expect(shown(), 'neither is lost').toBe('新客户的\n甲公司的');
});

test('files that take long to be found don’t come into another client’s conversation', async () => {
  const file = new File(['1'], '甲.pdf');
  let find = () => {};
  const { bridge } = stubBridge({
    attachments: {
      note: () => ['甲'],
      find: (at, notes) => {
        Object.defineProperty(zideverFiles![at], 'files', { value: [file] });
        return new Promise<boolean[]>((resolve) => {
          find = () => resolve(notes.map(() => true));
        });
      },
    },
  });
  const stored = () => bridge.lists.read('chat_draft_files', 'k@kiv.example');
  const files = () => DraftStore.getState().attachments.map(({ name }) => name);
  enter('k');
  DraftStore.getState().setAttachments([{ file, name: file.name, type: '' }]);
  await vi.waitFor(async () => expect(await stored()).toContain('甲'));
  enter('l');
  enter('k');
  await vi.waitFor(() => expect(bridge.attachments.find).toHaveBeenCalled());
  changeDraft(null, '乙');
  setDraft('乙公司的');
  // The search is still running, so opening '乙' must not have replaced the stored list with one
  // that lacks the file.
  expect(await stored(), 'there also if the program ends now').toContain('甲');
  find();
  // Lets the search's result be handled first; otherwise the next check would pass before the file
  // could have turned up in the wrong place.
  await new Promise((resolve) => {
    setTimeout(resolve);
  });
  expect([shown(), files()]).toEqual(['乙公司的', []]);
  changeDraft('乙', null);
  expect([shown(), files()]).toEqual(['', ['甲.pdf']]);
});

test('a text and its files wait in their own conversation, also for the next start', async () => {
  enter('e');
  const attachments = [{ file: new File(['1'], '合同.pdf'), name: '合同.pdf', type: '' }];
  DraftStore.setState({ draft: '甲公司的付款条款', attachments });
  changeDraft('甲', '乙');
  expect(DraftStore.getState()).toMatchObject({ draft: '', attachments: [] });
  setDraft('乙公司的');
  changeDraft('乙', null);
  expect(shown()).toBe('');
  changeDraft(null, '甲');
  expect(DraftStore.getState()).toMatchObject({ draft: '甲公司的付款条款', attachments });

  enter('f');
  changeDraft(null, '乙');
  expect(shown(), 'another user').toBe('');
  enter('e');
  await vi.waitFor(() => expect(shown()).toBe('甲公司的付款条款'));
  changeDraft('甲', '乙');
  expect(shown()).toBe('乙公司的');
  // With `true` the text moves along to the new conversation instead of waiting under '乙'.
  changeDraft('乙', null, true);
  expect(shown(), 'asked anew in a conversation of its own').toBe('乙公司的');
});
