/*
 * Lists, creates, changes and deletes the tasks of a solution. Reading, changing and deleting
 * compare `account` as well as the id, so a task of another account is neither shown nor touched.
 * New values are brought into a form that the CHECK constraints accept before they reach SQLite.
 */
import type { NewTask, TaskRow, TaskUpdate } from '#bridge/storage.ts';
import type { Received } from '../../support/values/checked.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export const tasks: Table = {
  name: 'tasks',
  owned: true,
  create: [
    `CREATE TABLE IF NOT EXISTS tasks (
      id TEXT PRIMARY KEY,
      solution_id TEXT NOT NULL,
      type TEXT NOT NULL,
      title TEXT NOT NULL,
      priority TEXT DEFAULT 'medium' CHECK (priority IN ('high', 'medium', 'low')),
      status TEXT DEFAULT 'pending' CHECK (status IN ('pending', 'in_progress', 'done')),
      due_date TEXT,
      related_conversation_id TEXT,
      related_calc_id TEXT,
      metadata_json TEXT,
      created_at TEXT DEFAULT (datetime('now')),
      updated_at TEXT DEFAULT (datetime('now'))
    )`,
    'CREATE INDEX IF NOT EXISTS idx_tasks_solution ON tasks(solution_id)',
    'CREATE INDEX IF NOT EXISTS idx_tasks_status ON tasks(status)',
  ],
};

const TITLE_MAX = 500;
/**
 * These two lists repeat the CHECK constraints above. A word that stands only here would pass
 * updateTask and then make SQLite refuse the statement.
 */
const STATES = ['pending', 'in_progress', 'done'];
const PRIORITIES = ['high', 'medium', 'low'];

/**
 * The columns are named one by one, which keeps `account` out of the result. `IS` also matches
 * NULL with NULL, where `=` would find nothing. created_at defaults to whole seconds, so rowid
 * puts the later of two tasks from the same second first.
 */
export const listTasks = (db: DatabaseAdapter, solutionId: string): TaskRow[] =>
  db
    .prepare<TaskRow>(
      `SELECT id, solution_id, type, title, priority, status, due_date, related_conversation_id,
         related_calc_id, metadata_json, created_at, updated_at
       FROM tasks WHERE solution_id = ? AND account IS ?
       ORDER BY priority, created_at DESC, rowid DESC`,
    )
    .all(solutionId, db.account);

/**
 * `||` and not `??`, so that an empty text counts as missing too: an empty priority would break
 * the CHECK, and an empty date would be stored as if it were one.
 */
export function createTask(db: DatabaseAdapter, data: Received<NewTask>): void {
  insertRow(db, tasks, {
    ...data,
    priority: data.priority || 'medium',
    dueDate: data.dueDate || null,
    relatedConversationId: data.relatedConversationId || null,
  });
}

/** Values that don't fit are passed over; with none left the task stays untouched. */
export function updateTask(
  db: DatabaseAdapter,
  id: string,
  updates: { [Field in keyof TaskUpdate]: unknown },
): void {
  if (id === '') return;
  // find gives back the list's own string, or undefined for anything else, whatever type the page
  // has sent.
  const status = STATES.find((one) => one === updates.status);
  const priority = PRIORITIES.find((one) => one === updates.priority);
  const title =
    typeof updates.title === 'string' && updates.title !== ''
      ? updates.title.slice(0, TITLE_MAX)
      : null;
  if (!status && !priority && !title) return;
  // coalesce keeps the old value where the parameter is NULL. With status 'done' and priority
  // 'urgent' only the status changes, since 'urgent' was passed over above. The parameters follow
  // the order of the question marks.
  db.prepare(
    `UPDATE tasks SET
       status = coalesce(?, status), title = coalesce(?, title), priority = coalesce(?, priority),
       updated_at = datetime('now')
     WHERE id = ? AND account IS ?`,
  ).run(status, title, priority, id, db.account);
}

export function deleteTask(db: DatabaseAdapter, id: string): void {
  if (id === '') return;
  db.prepare('DELETE FROM tasks WHERE id = ? AND account IS ?').run(id, db.account);
}
