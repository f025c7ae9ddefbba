/*
 * Tests the undo stacks and the trash through their exported functions. Most tests add named
 * entries to a shared `list`, so that its content shows which changes are in force while `stack`
 * shows what can still be undone. The stacks belong to the imported module and outlive a test,
 * which is why they are emptied before each one. The trash test works on `localStorage`, and the
 * last test switches users through the sign-in store.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { addToSoftDeleteTrash, loadSoftDeleteTrash } from './trash.ts';
import {
  canRedo,
  executeUndoable,
  getUndoStack,
  redoLastAction,
  subscribeUndoChanges,
  undoLastAction,
} from './undo-manager.ts';

/** A list that every action adds its name to. */
let list: string[] = [];
const add = (name: string) =>
  executeUndoable({
    id: name,
    label: name,
    timestamp: 0,
    doFn: () => void list.push(name),
    undoFn: () => void list.pop(),
  });
const broken = () => {
  throw new Error('磁盘已满');
};
const stack = () => getUndoStack().map((action) => action.id);

// The stacks go first, since undoing leftovers pops from `list`. What this leaves to redo is
// dropped by the next `add`.
beforeEach(() => {
  while (getUndoStack().length > 0) undoLastAction();
  list = [];
});

test('changes are taken back and made again in order, until a new one is made', () => {
  for (const name of ['a', 'b', 'c']) add(name);
  undoLastAction();
  undoLastAction();
  // Two undos leave only "a" done, with "b" ahead of "c" to be redone. Redoing "b" keeps "c"
  // waiting until "d" clears it.
  expect(redoLastAction()?.id).toBe('b');
  expect(list).toEqual(['a', 'b']);
  expect(stack()).toEqual(['b', 'a']);
  add('d');
  expect(canRedo()).toBe(false);
  expect(list).toEqual(['a', 'b', 'd']);
});

test('a change that fails leaves nothing to take back; the last fifty are kept', () => {
  for (let index = 1; index <= 51; index += 1) add(`${index}`);
  expect(() =>
    executeUndoable({ id: 'x', label: 'x', timestamp: 0, doFn: broken, undoFn: broken }),
  ).toThrow('磁盘已满');
  // Of 51 changes "1" falls off the end. The broken one throws before the stacks are touched, so
  // "51" stays the newest.
  expect(stack()).toHaveLength(50);
  expect([stack()[0], stack().at(-1)]).toEqual(['51', '2']);
});

test('listeners hear of every change while they listen', () => {
  const heard = vi.fn<() => void>();
  const stop = subscribeUndoChanges(heard);
  add('a');
  undoLastAction();
  undoLastAction();
  // The two calls are for `add` and the first undo; an undo on an empty stack returns before
  // anybody is told.
  expect(heard, 'nothing was left to undo the second time').toHaveBeenCalledTimes(2);
  stop();
  add('b');
  expect(heard).toHaveBeenCalledTimes(2);
});

test('the trash keeps records for thirty days and outlives a broken entry', () => {
  const day = 86_400_000;
  const record = (id: string, daysAgo: number) => ({
    id,
    type: 'brand',
    data: { name: id },
    deletedAt: Date.now() - daysAgo * day,
    deletedBy: 'user',
  });
  localStorage.setItem('kiv-soft-delete-trash', '{not a list');
  // Adding filters only what was there before, so "gone" is written at first and dropped when
  // "old" is added.
  addToSoftDeleteTrash(record('gone', 31));
  addToSoftDeleteTrash(record('old', 29));
  addToSoftDeleteTrash(record('new', 0));
  expect(loadSoftDeleteTrash().map(({ id }) => id)).toEqual(['new', 'old']);
});

test('another user can neither undo nor redo what the one before did', () => {
  useAuthStore.setState({ user: { name: '', email: 'a@kiv.example' } });
  add('甲');
  add('乙');
  // Leaves one change on each stack, so the two nulls below show that both were emptied.
  undoLastAction();
  useAuthStore.setState({ user: null });
  useAuthStore.setState({ user: { name: '', email: 'b@kiv.example' } });
  expect([undoLastAction(), redoLastAction()]).toEqual([null, null]);
});
