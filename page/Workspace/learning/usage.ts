import type { FeedbackInput, UsageEventInput, UsageStats } from './records.ts';

/** What the user does is counted in the local database; a failed count disturbs nobody. */
export async function trackUsageEvent(
  eventType: UsageEventInput['eventType'],
  solutionId: string,
  agentRole?: string,
  toolId?: string,
  tabId?: string,
  metadata?: string,
): Promise<void> {
  try {
    await globalThis.zideverBridge?.db.usage.track({
      eventType,
      solutionId,
      agentRole,
      toolId,
      tabId,
      metadata: metadata === undefined ? undefined : JSON.parse(metadata),
    });
  } catch {
    // Counting is a courtesy.
  }
}

export async function fetchUsageStats(solutionId: string, days = 30): Promise<UsageStats | null> {
  try {
    const stats = (await globalThis.zideverBridge?.db.usage.stats(solutionId, days)) as
      | UsageStats
      | undefined;
    return stats ?? null;
  } catch {
    return null;
  }
}

export async function writeExpertFeedback(
  solutionId: string,
  feedbackType: FeedbackInput['feedbackType'],
  agentRole: string,
  queryText?: string,
  fromAgent?: string,
  toAgent?: string,
  responseTimeMs?: number,
): Promise<void> {
  try {
    await globalThis.zideverBridge?.db.feedback.add({
      solutionId,
      agentRole,
      feedbackType,
      queryText,
      fromAgent,
      toAgent,
      responseTimeMs,
    });
  } catch {
    // As above: an answer is not worth less because nobody counted it.
  }
}
