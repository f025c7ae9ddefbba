import { onUserChange } from '#page/session/fresh-start.ts';

/** A change that can be taken back. */
interface UndoableAction {
  id: string;
  /** What was done, as the user reads it after "已撤销: ". */
  label: string;
  timestamp: number;
  doFn: () => void;
  undoFn: () => void;
}

const UNDO_STACK_LIMIT = 50;

/** Newest first, both. */
let done: UndoableAction[] = [];
let undone: UndoableAction[] = [];
let listeners: (() => void)[] = [];

function setStacks(nextDone: UndoableAction[], nextUndone: UndoableAction[]): void {
  done = nextDone.slice(0, UNDO_STACK_LIMIT);
  undone = nextUndone;
  for (const listener of listeners) listener();
}

onUserChange(() => setStacks([], []));

/** Makes the change; when that fails, the caller hears of it and there is nothing to take back. */
export function executeUndoable(action: UndoableAction): void {
  action.doFn();
  setStacks([action, ...done], []);
}

export function undoLastAction(): UndoableAction | null {
  const action = done[0];
  if (!action) return null;
  // Off the stack first: a change that can't be taken back would block all those before it.
  done = done.slice(1);
  action.undoFn();
  setStacks(done, [action, ...undone]);
  return action;
}

export function redoLastAction(): UndoableAction | null {
  const action = undone[0];
  if (!action) return null;
  undone = undone.slice(1);
  action.doFn();
  setStacks([action, ...done], undone);
  return action;
}

/** Tells the listener of every change of the stacks until the returned function is called. */
export function subscribeUndoChanges(listener: () => void): () => void {
  const entry = () => listener();
  listeners = [...listeners, entry];
  return () => {
    listeners = listeners.filter((other) => other !== entry);
  };
}

export const getUndoStack = (): readonly UndoableAction[] => done;
export const canUndo = (): boolean => done.length > 0;
export const canRedo = (): boolean => undone.length > 0;
