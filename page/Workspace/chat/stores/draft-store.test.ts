import { beforeEach, expect, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { DraftStore } from './draft-store.ts';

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
  setDraft('新的');
  await vi.waitFor(() => expect(shown()).toBe('上次的\n新的'));
});
