/*
 * Describes the replies behind the today pages and the two queries that fetch them. The schemas
 * check the replies and also yield the exported types, so changing a field here changes what the
 * components see.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import {
  flag,
  list,
  number,
  optional,
  record,
  text,
  withDefault,
  type Infer,
} from '#page/service/requests/schema.ts';

/** A card's value when the service has no figure for it. */
export const NO_DATA = '--';

/**
 * A missing value becomes NO_DATA, so a card without a figure shows '--' and not a zero.
 */
const card = record({
  id: text,
  label: withDefault(text, '—'),
  value: withDefault(text, NO_DATA),
  sub: text,
  icon: text,
  tab: text,
});

const deadline = record({
  name: optional(text),
  caseName: optional(text),
  type: optional(text),
  date: withDefault(text, '—'),
  // A missing count must not read as due today.
  daysLeft: optional(number),
  urgent: flag,
});

const todayDashboardReply = record({ stat_cards: list(card), deadlines: list(deadline) });

const alert = record({ ticker: text, signal: text, message: text });
const tracker = record({ ticker: withDefault(text, '—'), signal: text, alerts: list(alert) });

export type TodayCardData = Infer<typeof card>;
export type TrackerAlert = Infer<typeof alert>;
export type TrackerEntry = Infer<typeof tracker>;

/**
 * The id is in the key, which gives each solution its own cached reply.
 */
export const dashboardQuery = (solutionId: string) =>
  queryOptions({
    queryKey: ['today', 'dashboard', solutionId],
    // Passing the signal on lets the query cancel a request that is no longer wanted.
    queryFn: ({ signal }) =>
      requestJson(path`/api/v1/solutions/${solutionId}/dashboard`, todayDashboardReply, { signal }),
  });

/**
 * Takes no solution, so its users share one cached reply.
 */
export const trackersQuery = queryOptions({
  queryKey: ['today', 'trackers'],
  // The three names are the places in the reply where the list may sit.
  queryFn: ({ signal }) =>
    requestJson('/api/invest/tracker/list', list(tracker, 'data', 'trackers', 'data.trackers'), {
      signal,
    }),
});
