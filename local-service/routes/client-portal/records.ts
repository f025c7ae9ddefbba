/*
 * Defines what a conversation holds and the small rules the other portal modules share: how
 * records start out, who may read them and which input is refused. A channel owns its members,
 * messages, digests, tasks and drafts, and callers change these lists in place. Visibility is
 * checked through clientMayRead, which depends on the channel having a member with the client
 * role.
 */
import { randomUUID } from 'node:crypto';
import type { Account } from '#local-service/core/account.ts';
import { hoursAgo, newId } from '#local-service/core/records.ts';
import { HttpError } from '#local-service/http/routes.ts';

/**
 * Either everybody or the listed user ids. An empty list means nobody beyond the team.
 */
export type Readers = 'all' | string[];

interface Member {
  user_id: string;
  display_name: string;
  title: string;
  role: string;
  is_online: boolean;
}

export interface Message {
  message_id: string;
  sender_type: 'client' | 'system' | 'professional' | 'ai';
  sender_name: string;
  sender_title: string;
  message_type: 'text' | 'file';
  content: string;
  file_id?: string;
  file_name?: string;
  visible_to: Readers;
  created_at: string;
}

export interface Digest {
  digest_id: string;
  digest_type: string;
  title: string;
  status: string;
  content_md: string;
  created_at: string;
  visible_to: Readers;
}

export interface Task {
  task_id: string;
  title: string;
  status: string;
  priority: string;
  assignee_id: string;
  assignee_name: string;
  /**
   * A date such as 2030-01-31, or empty when none is set.
   */
  due_date: string;
}

export interface Channel {
  channel_id: string;
  invite_code: string;
  client_name: string;
  solution_id: string;
  agent_id: string;
  created_at: string;
  expires_at: string;
  members: Member[];
  messages: Message[];
  /** So many of the messages the owner has seen. */
  read: number;
  digests: Digest[];
  tasks: Task[];
  drafts: { draft_id: string; answer: string; agent_name: string }[];
  /** The demonstration client who writes back, and when the next answer is due. */
  writesBack?: { at?: number };
}

/**
 * Starts without a client member; one joins later. Expiry is written as negative hours ago, so the
 * default of 72 lies three days ahead.
 */
export const newChannel = (owner: Account, client_name: string, hours = 72): Channel => ({
  channel_id: newId('channel'),
  // Whoever has it can read the conversation.
  invite_code: randomUUID(),
  client_name,
  solution_id: 'general',
  agent_id: 'cs',
  created_at: hoursAgo(0),
  expires_at: hoursAgo(-hours),
  members: [
    { user_id: owner.id, display_name: owner.name, title: '', role: 'owner', is_online: true },
  ],
  messages: [],
  read: 0,
  digests: [],
  tasks: [],
  drafts: [],
});

export const newTask = (title: string): Task => ({
  task_id: newId('task'),
  title,
  status: 'todo',
  priority: 'medium',
  assignee_id: '',
  assignee_name: '',
  due_date: '',
});

export const clientOf = (channel: Channel) => channel.members.find(({ role }) => role === 'client');

/**
 * Before a client has joined, the id falls back to an empty string. readersIn lets no empty id
 * into a list, so only messages for everybody are readable then.
 */
export const clientMayRead = (channel: Channel, { visible_to }: { visible_to: Readers }): boolean =>
  visible_to === 'all' || visible_to.includes(clientOf(channel)?.user_id ?? '');

/** Readers that can't be understood are refused, never taken for everybody. */
export function readersIn(value: unknown): Readers {
  if (value === 'all') return value;
  // An empty list passes, because every holds for no elements; that is how internal items are
  // marked.
  if (Array.isArray(value) && value.every((id) => typeof id === 'string' && id))
    return value as string[];
  throw new HttpError(422, '可见范围无效');
}

export function required(value: unknown, what: string): string {
  // Blank text counts as missing, but accepted text is returned untrimmed.
  if (typeof value === 'string' && value.trim()) return value;
  throw new HttpError(422, `${what}不能为空`);
}

export function addMessage(
  channel: Channel,
  message: Pick<Message, 'sender_type' | 'sender_name' | 'content'> & Partial<Message>,
): Message {
  // The caller's fields come last and win over the defaults. Example messages use this to set an
  // older created_at.
  const whole: Message = {
    message_id: newId('message'),
    sender_title: '',
    message_type: 'text',
    visible_to: 'all',
    created_at: hoursAgo(0),
    ...message,
  };
  channel.messages.push(whole);
  return whole;
}
