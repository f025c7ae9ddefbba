/*
 * Stores the messages of conversations and reaches them through the conversation's owner. Reading,
 * changing and clearing use the condition from `inOwn`, which matches nothing if the conversation
 * belongs to another account. Adding, putting and a successful update end with
 * `touchConversation`.
 */
import type { MessageRow, NewMessage } from '#bridge/storage.ts';
import type { Received } from '../../support/values/checked.ts';
import type { DatabaseAdapter } from '../database/adapter.ts';
import { touchConversation } from './conversations.ts';
import { insertRow } from './insert.ts';
import type { Table } from './table.ts';

export const messages: Table = {
  name: 'messages',
  partOf: { table: 'conversations', by: 'conversation_id' },
  grows: 'content',
  create: [
    `CREATE TABLE IF NOT EXISTS messages (
      id TEXT PRIMARY KEY,
      conversation_id TEXT NOT NULL,
      role TEXT NOT NULL CHECK (role IN ('user', 'assistant', 'system')),
      content TEXT NOT NULL,
      agent_role TEXT,
      sources TEXT,
      created_at TEXT DEFAULT (datetime('now')),
      FOREIGN KEY (conversation_id) REFERENCES conversations(id) ON DELETE CASCADE
    )`,
    'CREATE INDEX IF NOT EXISTS idx_messages_conv ON messages(conversation_id)',
  ],
  later: ['cut_off TEXT'],
};

/**
 * For a conversation of another account the subquery gives null, and a comparison with null
 * selects no row. `id` is placed into the SQL as it is, so it must be an expression such as `?` or
 * a column, never a value.
 */
const inOwn = (id: string): string =>
  `conversation_id = (SELECT id FROM conversations WHERE id = ${id} AND account IS ?)`;
/**
 * Takes two values in this order: the conversation id, then the account.
 */
const IN_OWN = inOwn('?');

/** In the order of their arrival: the clock may have been set back meanwhile. */
export const listMessages = (db: DatabaseAdapter, conversationId: string): MessageRow[] =>
  db
    .prepare<MessageRow>(`SELECT * FROM messages WHERE ${IN_OWN} ORDER BY rowid`)
    .all(conversationId, db.account);

type Message = Received<NewMessage, 'content'>;

/**
 * Blank optional members are stored as null, so "none" has a single form in the table.
 */
const rowOf = (data: Message) => ({
  ...data,
  agentRole: data.agentRole || null,
  sources: data.sources || null,
  cutOff: data.cutOff || null,
});

export function addMessage(db: DatabaseAdapter, data: Message): void {
  insertRow(db, messages, rowOf(data));
  touchConversation(db, data.conversationId);
}

/** Replaces what was stored of it before. */
export function putMessage(db: DatabaseAdapter, data: Message): void {
  // An upsert keeps the rowid and with it the place in `listMessages`; replacing the row would
  // move it to the end. Role, agent and creation time stay too. The unqualified `conversation_id`
  // is that of the stored row, so an id already used in another conversation is not overwritten.
  // The account is bound last, after the values of the row.
  insertRow(
    db,
    messages,
    rowOf(data),
    `ON CONFLICT (id) DO UPDATE
     SET content = excluded.content, sources = excluded.sources, cut_off = excluded.cut_off
     WHERE ${inOwn('excluded.conversation_id')}`,
    db.account,
  );
  touchConversation(db, data.conversationId);
}

export function updateMessage(
  db: DatabaseAdapter,
  conversationId: string,
  id: string,
  content: string,
): void {
  const { changes } = db
    .prepare(`UPDATE messages SET content = ? WHERE id = ? AND ${IN_OWN}`)
    .run(content, id, conversationId, db.account);
  // An unknown id, or one from another conversation, changes no row and leaves the conversation
  // untouched.
  if (changes > 0) touchConversation(db, conversationId);
}

/**
 * Deletes the messages and keeps the conversation itself.
 */
export function clearMessages(db: DatabaseAdapter, conversationId: string): void {
  if (conversationId === '') return;
  db.prepare(`DELETE FROM messages WHERE ${IN_OWN}`).run(conversationId, db.account);
}
