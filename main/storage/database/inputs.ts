import { isNumber, isText, optional, recordWith } from '../../support/values/checked.ts';

// The types of the records that the page stores. A field left out here is one whose table ignores a wrong value.

const maybeText = optional(isText);
const maybeNumber = optional(isNumber);

export const isConversation = recordWith({ agentRole: maybeText, title: maybeText });

export const isMessage = recordWith({
  content: maybeText,
  agentRole: maybeText,
  sources: maybeText,
});

export const isCalculation = recordWith({
  id: isText,
  solutionId: isText,
  toolId: isText,
  inputJson: isText,
  outputJson: isText,
  source: maybeText,
  confidence: maybeNumber,
  conversationId: maybeText,
});

export const isTask = recordWith({
  id: isText,
  solutionId: isText,
  type: isText,
  title: isText,
  priority: maybeText,
  dueDate: maybeText,
  relatedConversationId: maybeText,
});

export const isUsageEvent = recordWith({
  eventType: isText,
  solutionId: maybeText,
  agentRole: maybeText,
  toolId: maybeText,
  tabId: maybeText,
});

export const isFeedback = recordWith({
  solutionId: isText,
  agentRole: isText,
  feedbackType: isText,
  queryText: maybeText,
  fromAgent: maybeText,
  toAgent: maybeText,
  responseTimeMs: maybeNumber,
});

export const isCacheEntry = recordWith({
  cacheKey: isText,
  solutionId: isText,
  contentJson: isText,
  priority: maybeNumber,
  expiresAt: maybeText,
});
