/*
 * Describes the answers of the service as schemas and derives the types from them, so that a field
 * is changed in one place for both the check and the type. The functions in api.ts hand these
 * records to their requests, alone or wrapped in a list. Fallbacks are written next to the field
 * they belong to, and the readers have a function of their own because they arrive in more than
 * one form.
 */
import {
  dictionary,
  flag,
  list,
  number,
  oneOf,
  optional,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';

/** Everybody in the channel, or these user ids. No ids at all means the professional team. */
export type SendTarget = 'all' | string[];

/**
 * Brings the readers into one form: 'all' stays, a list is read as texts, and 'u1,u2' becomes
 * ['u1', 'u2']. The test for 'all' has to come first, or the word would be split into a list with
 * one user id. A missing value gives undefined, which LimitedBadge leaves unmarked, while an empty
 * list stays a list and is marked.
 */
function visibility(value: unknown): SendTarget | undefined {
  if (value === 'all') return value;
  if (Array.isArray(value)) return list(text)(value);
  // Files are sent with their ids in one text.
  return typeof value === 'string' && value ? value.split(',') : undefined;
}

const preview = record({ sender_name: text, content: text });

export const invite = record({
  invite_code: text,
  client_name: text,
  channel_id: text,
  solution_id: withDefault(text, 'general'),
  agent_id: text,
  note: text,
  /** Only ever copied, so any text will do. */
  link: text,
  created_at: text,
  expires_at: text,
  is_active: flag,
  member_count: number,
  my_role: text,
  last_message: optional(preview),
});

/**
 * Both are keyed by channel. A count without a preview under the same key raises no notice.
 */
export const unread = record({ unread: dictionary(number), previews: dictionary(preview) });

/**
 * A role outside the list is read as 'member', so an unknown one does not pass for owner or admin.
 */
export const channelMember = record({
  user_id: text,
  display_name: text,
  title: text,
  role: oneOf(['owner', 'admin', 'member', 'viewer', 'client'], 'member'),
  is_online: flag,
});

/**
 * Serves the conversation and the search alike. The sender's type is free text: the bubble singles
 * out 'system' and 'client' and draws all others on the professional side.
 */
export const message = record({
  message_id: text,
  sender_type: text,
  sender_name: text,
  sender_title: text,
  message_type: text,
  content: text,
  file_id: text,
  file_name: text,
  visible_to: visibility,
  created_at: text,
  channel_name: text,
});

/**
 * The id may come out empty; invokeAI refuses such a draft.
 */
export const aiDraft = record({
  draft_id: text,
  answer: text,
  confidence: number,
  sources: list(text),
  agent_name: text,
  agent_icon: text,
});

export const digest = record({
  digest_id: text,
  digest_type: text,
  title: text,
  status: text,
  content_md: text,
  created_at: text,
  visible_to: visibility,
});

/**
 * The id is called reply_id here, while applyQuickReply takes it as id.
 */
export const quickReply = record({
  reply_id: text,
  title: text,
  content: text,
  category: text,
  shortcut: text,
});

export const task = record({
  task_id: text,
  title: text,
  status: text,
  priority: oneOf(['high', 'medium', 'low'], 'medium'),
  assignee_id: text,
  assignee_name: text,
  due_date: text,
});

/**
 * The two times are optional so that having no figure stays distinct from an answer within 0
 * minutes.
 */
export const analytics = record({
  messages: record({
    total_messages: number,
    professional_msgs: number,
    client_msgs: number,
    ai_msgs: number,
    file_count: number,
  }),
  response_time: record({
    avg_minutes: optional(number),
    median_minutes: optional(number),
    replied_count: number,
  }),
  tasks: record({
    total_tasks: number,
    todo: number,
    in_progress: number,
    completed: number,
    completion_rate: number,
  }),
  daily_trend: list(record({ day: text, total: number })),
  member_activity: list(record({ sender_name: text, msg_count: number })),
});

/**
 * The fallback of 30 matches STATISTICS_DAYS in api.ts, so the two should change together. The
 * daily figure is called count here and total in analytics.
 */
export const dashboard = record({
  period_days: withDefault(number, 30),
  active_channels: number,
  total_channels: number,
  messages: record({ total: number, ai: number }),
  avg_response_minutes: number,
  tasks: record({ completion_rate: number }),
  daily_trend: list(record({ day: text, count: number })),
  top_channels: list(record({ channel_id: text, channel_name: text, msg_count: number })),
});

export type ClientInvite = Infer<typeof invite>;
export type ChannelUnread = Infer<typeof unread>;
export type ChannelMember = Infer<typeof channelMember>;
export type ClientMessage = Infer<typeof message>;
export type ClientAiDraft = Infer<typeof aiDraft>;
export type ChannelDigest = Infer<typeof digest>;
export type ClientTask = Infer<typeof task>;
export type ChannelAnalytics = Infer<typeof analytics>;
export type ClientServiceDashboard = Infer<typeof dashboard>;
