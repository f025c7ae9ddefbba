/*
 * Works out message counts, answer times, task progress and daily trends, for one channel or for
 * the whole account. Both routes first cut the messages down to the requested days and drop system
 * notices, then pass the rest to the same helpers. Nothing is stored: the figures are computed
 * from the channels on each request.
 */
import { hoursAgo } from '#local-service/core/records.ts';
import { routes } from '#local-service/http/routes.ts';
import { allChannels, channelOf } from './channels.ts';
import type { Channel, Message, Task } from './records.ts';

/**
 * Keeps the period between 1 and 365 days. Zero or unreadable input gives 30, while -5 gives 1 and
 * 1000 gives 365.
 */
const daysIn = (query: URLSearchParams) =>
  Math.min(Math.max(Number(query.get('days')) || 30, 1), 365);

/**
 * Times are compared as text, which works because ISO timestamps of one format sort by time.
 */
const recent = ({ messages }: Channel, days: number) =>
  messages.filter(
    ({ sender_type, created_at }) => sender_type !== 'system' && created_at >= hoursAgo(days * 24),
  );

const from = (messages: Message[], sender: Message['sender_type']) =>
  messages.filter(({ sender_type }) => sender_type === sender).length;

const tenths = (value: number) => Math.round(value * 10) / 10;
/**
 * Gives null for an empty list, so "no answers yet" differs from a mean of 0. The check also
 * matters because reduce without a start value throws on an empty array.
 */
const mean = (values: number[]) =>
  values.length > 0 ? tenths(values.reduce((a, b) => a + b) / values.length) : null;
/**
 * Averages the middle of the sorted values: one for an odd count, two for an even one. Four values
 * give slice(1, 3), three give slice(1, 2).
 */
const median = (values: number[]) =>
  mean(
    values
      .toSorted((a, b) => a - b)
      .slice(Math.ceil(values.length / 2) - 1, Math.floor(values.length / 2) + 1),
  );

/** For each answered message of the client, the minutes until the answer. */
const waits = (messages: Message[]) =>
  messages.flatMap(({ sender_type, created_at }, index) => {
    // Private notes don't count as answers, since the client never sees them. Two client messages
    // in a row can share one answer, each with its own wait. A question 74 hours ago answered 73.8
    // hours ago gives about 12 minutes.
    const answer =
      sender_type === 'client' &&
      messages
        .slice(index)
        .find((later) => later.sender_type !== 'client' && later.visible_to === 'all');
    return answer ? [(Date.parse(answer.created_at) - Date.parse(created_at)) / 60_000] : [];
  });

/**
 * Runs from the oldest day to today and keeps days without messages as 0. For 3 days the steps are
 * 48, 24 and 0 hours back.
 */
const byDay = (messages: Message[], days: number) =>
  Array.from({ length: days }, (_, index) => {
    const day = hoursAgo((days - 1 - index) * 24).slice(0, 10);
    return { day, count: messages.filter(({ created_at }) => created_at.startsWith(day)).length };
  });

function taskFigures(tasks: Task[]) {
  const count = (wanted: string) => tasks.filter(({ status }) => status === wanted).length;
  // Three tasks with one done give a rate of 33.3. If only cancelled tasks remain, the total is 0
  // and the rate is 0 too, without a division by zero.
  const total_tasks = tasks.length - count('cancelled');
  return {
    total_tasks,
    todo: count('todo'),
    in_progress: count('in_progress'),
    completed: count('done'),
    completion_rate: total_tasks && tenths((100 * count('done')) / total_tasks),
  };
}

export const statisticsRoutes = routes({
  'GET /api/v1/client-portal/analytics/channels/{id}': (request) => {
    const channel = channelOf(request);
    const days = daysIn(request.query);
    const messages = recent(channel, days);
    // Only the chosen period is searched, so questions from before it are left out.
    const minutes = waits(messages);
    const names = messages.map(({ sender_name }) => sender_name);
    return {
      messages: {
        total_messages: messages.length,
        professional_msgs: from(messages, 'professional'),
        client_msgs: from(messages, 'client'),
        ai_msgs: from(messages, 'ai'),
        file_count: messages.filter(({ file_id }) => file_id).length,
      },
      response_time: {
        avg_minutes: mean(minutes),
        median_minutes: median(minutes),
        replied_count: minutes.length,
      },
      tasks: taskFigures(channel.tasks),
      daily_trend: byDay(messages, days).map(({ day, count }) => ({ day, total: count })),
      member_activity: [...new Set(names)].map((sender_name) => ({
        sender_name,
        msg_count: names.filter((name) => name === sender_name).length,
      })),
    };
  },
  'GET /api/v1/client-portal/analytics/dashboard': (request) => {
    const all = allChannels(request);
    const days = daysIn(request.query);
    const messages = all.flatMap((channel) => recent(channel, days));
    const active = all
      .map((channel) => ({
        channel_id: channel.channel_id,
        channel_name: channel.client_name,
        msg_count: recent(channel, days).length,
      }))
      .filter(({ msg_count }) => msg_count > 0);
    // Waits are computed channel by channel and joined afterwards; in one merged list, an answer
    // to one client could count for another.
    return {
      period_days: days,
      active_channels: active.length,
      total_channels: all.length,
      messages: { total: messages.length, ai: from(messages, 'ai') },
      avg_response_minutes: mean(all.flatMap((channel) => waits(recent(channel, days)))),
      tasks: taskFigures(all.flatMap(({ tasks }) => tasks)),
      daily_trend: byDay(messages, days),
      top_channels: active.toSorted((a, b) => b.msg_count - a.msg_count).slice(0, 10),
    };
  },
});
