/*
 * Holds the requests of the client portal, both the queries that views subscribe to and the
 * functions that change something. Reading goes through ask, which load wraps into query options
 * with a key made of the address and its parameters. Changing goes through change, or through make
 * where something in the answer is needed. All three add the same base address and time limit, and
 * answers that are read pass through a schema, mostly one from records.ts.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import {
  formData,
  path,
  requestChange,
  requestJson,
  requestOk,
  serviceUrl,
  type RequestOptions,
} from '#page/service/requests/request.ts';
import { list, member, text, type Schema } from '#page/service/requests/schema.ts';
import * as records from './records.ts';
import type { ChannelMember, ClientInvite, ClientTask, SendTarget } from './records.ts';

const CLIENT_PORTAL_BASE = '/api/v1/client-portal';
const CLIENT_PORTAL_TIMEOUT_MS = 15_000;
const CLIENT_PORTAL_UPLOAD_TIMEOUT_MS = 30_000;
const STATISTICS_DAYS = 30;

const ask = <Value>(address: string, schema: Schema<Value>, options?: RequestOptions) =>
  requestJson(CLIENT_PORTAL_BASE + address, schema, {
    timeoutMs: CLIENT_PORTAL_TIMEOUT_MS,
    ...options,
  });

/** What the answer to a change holds; the rest is empty. */
const make = <Value>(address: string, schema: Schema<Value>, options: RequestOptions) =>
  requestChange(CLIENT_PORTAL_BASE + address, schema, {
    timeoutMs: CLIENT_PORTAL_TIMEOUT_MS,
    ...options,
  });

/**
 * For changes whose answer is not read. The caller's options are spread last, so the 30 seconds of
 * uploadFile replace the usual 15.
 */
const change = (address: string, options: RequestOptions) =>
  requestOk(CLIENT_PORTAL_BASE + address, { timeoutMs: CLIENT_PORTAL_TIMEOUT_MS, ...options });

/** The address is the key, and holds the channel: a late answer can't appear under another client. */
const load = <Value>(address: string, schema: Schema<Value>, query: RequestOptions['query'] = {}) =>
  queryOptions({
    queryKey: ['client-portal', address, query],
    // Hands on the query's signal, so that a cancelled query can end its request too.
    queryFn: ({ signal }) => ask(address, schema, { query, signal }),
  });

// Channels and their members

export const invitesQuery = load('/invites', (answer) =>
  list(records.invite)(answer).filter(({ channel_id }) => channel_id),
);

/**
 * Not built with load, because unreadQuery does more with the answer than keep it: it also raises
 * notices and stores the counts.
 */
export const fetchUnread = (signal: AbortSignal) =>
  ask('/channels/unread', records.unread, { signal });

/** Undefined where the answer doesn't hold the invitation: then the list does. */
export async function createInvite(client_name: string): Promise<ClientInvite | undefined> {
  // Used twice, in the request and in the returned invitation, so that the two cannot differ.
  const asked = { client_name, solution_id: 'general', agent_id: 'cs' };
  const { invite_code, channel_id, link, expires_at } = await make('/invites', records.invite, {
    body: { ...asked, expires_hours: 72 },
    refused: '创建对话失败',
  });
  if (!channel_id) return undefined;
  // Code, channel, link and expiry come from the answer; the rest is what was asked or a starting
  // value. The time of creation is read from the clock of this device.
  return {
    ...asked,
    invite_code,
    channel_id,
    link,
    expires_at,
    note: '',
    created_at: new Date().toISOString(),
    is_active: true,
    member_count: 1,
    my_role: 'owner',
  };
}

export const membersQuery = (channel: string) =>
  load(path`/channels/${channel}/members`, list(records.channelMember));

export type NewMember = Omit<ChannelMember, 'is_online'>;

export const addMember = (channel: string, body: NewMember) =>
  change(path`/channels/${channel}/members`, { body, refused: '邀请失败' });

export const removeMember = (channel: string, user: string) =>
  change(path`/channels/${channel}/members/${user}`, { method: 'DELETE', refused: '移除失败' });

// The conversation

export const messagesQuery = (channel: string) =>
  load(path`/channels/${channel}/messages`, list(records.message, 'messages'), { limit: 200 });

/**
 * The sought text is part of the key, so each search has its own cached result.
 */
export const searchQuery = (channel: string, q: string) =>
  load(path`/channels/${channel}/search`, list(records.message, 'results'), { q });

/**
 * The readers go out as they are: 'all', a list of user ids, or an empty list, which means the
 * professional team and not nobody.
 */
export const sendMessage = (channel: string, content: string, visible_to: SendTarget) =>
  change(path`/channels/${channel}/messages`, {
    body: { content, message_type: 'text', visible_to },
    refused: '发送失败',
  });

/**
 * A form field holds text, so the ids are joined: ['u1', 'u2'] goes out as 'u1,u2', and visibility
 * in records.ts splits such a text again.
 */
export const uploadFile = (channel_id: string, file: File, target: SendTarget) =>
  change('/upload', {
    body: formData({
      file,
      channel_id,
      sender_type: 'professional',
      sender_name: 'advisor',
      visible_to: target === 'all' ? target : target.join(','),
    }),
    timeoutMs: CLIENT_PORTAL_UPLOAD_TIMEOUT_MS,
    refused: '上传失败',
  });

export const fileAddress = (file: string) => serviceUrl(CLIENT_PORTAL_BASE + path`/files/${file}`);

export async function invokeAI(channel: string, agent_id: string, question: string) {
  const draft = await ask(path`/channels/${channel}/ai/invoke`, records.aiDraft, {
    body: { agent_id, question, context_messages: 15 },
    refused: '草稿生成失败',
  });
  // A missing id comes through the schema as an empty text. Such a draft could be shown but not
  // reviewed, since reviewAI puts the id in its address, so it counts as a failure.
  if (!draft.draft_id) throw new Error('草稿生成失败，请重试');
  return draft;
}

/**
 * All three fields are sent for every action, so edited_content has to be filled in for an
 * approval or a rejection too.
 */
export interface Review {
  action: 'approve' | 'edit' | 'reject';
  edited_content: string;
  visible_to: SendTarget;
}

export const reviewAI = (draft: string, body: Review) =>
  change(path`/ai/${draft}/review`, { body, refused: '草稿处理失败' });

// Reply templates

export const QUICK_REPLIES_KEY = ['client-portal', '/quick-replies'];

/**
 * Each category is cached apart. QUICK_REPLIES_KEY is the common beginning of these keys and so
 * stands for all categories at once.
 */
export const quickRepliesQuery = (category: string) =>
  load('/quick-replies', list(records.quickReply, 'items'), { category });

export const createQuickReply = (title: string, content: string, category: string) =>
  change('/quick-replies', {
    body: { title, content, category, shortcut: '' },
    refused: '保存失败',
  });

export const deleteQuickReply = (reply: string) =>
  change(path`/quick-replies/${reply}`, { method: 'DELETE', refused: '删除失败' });

/** The text as the service has it now, else as the list had it. */
export async function applyQuickReply(reply: { id: string; content: string }): Promise<string> {
  const used = path`/quick-replies/${reply.id}/use`;
  // Uses make because the text in the answer is wanted. An empty one gives way to the text from
  // the list, and only when both are empty does the call throw, so the caller never gets an empty
  // reply.
  const current = (await make(used, member(text, 'content'), { method: 'POST' })) || reply.content;
  if (!current) throw new Error('该模板没有内容');
  return current;
}

// Digests, tasks and statistics

export const digestsQuery = (channel: string) =>
  load(path`/channels/${channel}/digests`, list(records.digest));

/**
 * The readers are settled here, when the digest is made; publishDigest sends nothing but the new
 * status.
 */
export const generateDigest = (channel: string, digest_type: string, visible_to: SendTarget) =>
  change(path`/channels/${channel}/digests`, {
    body: { digest_type, visible_to },
    refused: '生成失败',
  });

export const publishDigest = (digest: string) =>
  change(path`/digests/${digest}`, {
    method: 'PUT',
    body: { status: 'published' },
    refused: '发布失败',
  });

export const tasksQuery = (channel: string) =>
  load(path`/channels/${channel}/tasks`, list(records.task));

export type NewTask = Pick<ClientTask, 'title' | 'priority' | 'assignee_id' | 'assignee_name'>;

export const createTask = (channel: string, body: NewTask) =>
  change(path`/channels/${channel}/tasks`, { body, refused: '创建任务失败' });

/**
 * The address names the task and not its channel, so the caller has to know which channel's list
 * is now out of date.
 */
export const updateTask = (task: string, status: string) =>
  change(path`/tasks/${task}`, { method: 'PUT', body: { status }, refused: '更新任务失败' });

/**
 * Shares its number of days with dashboardQuery, so that both cover the same span.
 */
export const analyticsQuery = (channel: string) =>
  load(path`/analytics/channels/${channel}`, records.analytics, { days: STATISTICS_DAYS });

export const dashboardQuery = load('/analytics/dashboard', records.dashboard, {
  days: STATISTICS_DAYS,
});
