import type { ConversationRow, MessageRow, NewConversation } from '#bridge/storage.ts';
import { isRecord, parseJson, text } from '#page/service/requests/schema.ts';
import { cutOffRecord } from './cut-off.ts';
import type { NewChatMessage } from './records.ts';

// How conversations and their messages stand in the local database.

export const UNTITLED = '新对话';
const TITLE_LENGTH = 30;

/** The cut leaves no half of an emoji behind. */
export const titleFrom = (question: string): string =>
  question.length > TITLE_LENGTH
    ? `${question.slice(0, TITLE_LENGTH).replace(/[\uD800-\uDBFF]$/, '')}…`
    : question;

/** As the database writes its times. */
const databaseNow = (): string => new Date().toISOString().slice(0, 19).replace('T', ' ');

export function restored(row: MessageRow): NewChatMessage {
  const sources = parseJson(text(row.sources));
  const cutOff = parseJson(text(row.cut_off));
  const agentRole = text(row.agent_role);
  return {
    role: row.role,
    content: text(row.content),
    ...(agentRole && { agentRole }),
    ...(Array.isArray(sources) && { sources }),
    ...(isRecord(cutOff) && { cutOff: cutOffRecord(cutOff) }),
  };
}

export function newRow(conversation: NewConversation): ConversationRow {
  const { id, solutionId, agentRole = null, title = UNTITLED } = conversation;
  const now = databaseNow();
  return {
    id,
    solution_id: solutionId,
    agent_role: agentRole,
    title,
    created_at: now,
    updated_at: now,
  };
}

/** For a row that has to be made again. */
export const asNew = ({
  id,
  solution_id,
  agent_role,
  title,
}: ConversationRow): NewConversation => ({
  id,
  solutionId: solution_id,
  ...(agent_role && { agentRole: agent_role }),
  ...(title && { title }),
});
