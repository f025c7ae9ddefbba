/*
 * Hands usage events and expert feedback to the database behind the bridge, and reads a solution's
 * statistics back, over 30 days unless told otherwise; without an answer they are null.
 */
import type { FeedbackInput, UsageEventInput, UsageStats } from '#bridge/storage.ts';
import { askBackEnd } from '#page/service/bridge.ts';

export const trackUsageEvent = (event: UsageEventInput): Promise<void> =>
  askBackEnd((bridge) => bridge.db.usage.track(event));

export const writeExpertFeedback = (feedback: FeedbackInput): Promise<void> =>
  askBackEnd((bridge) => bridge.db.feedback.add(feedback));

export const fetchUsageStats = async (
  solutionId: string,
  days = 30,
): Promise<Partial<UsageStats> | null> =>
  (await askBackEnd((bridge) => bridge.db.usage.stats(solutionId, days))) ?? null;
