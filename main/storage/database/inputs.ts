/*
 * Builds one check for each kind of record from checks of its fields. Conversations and messages
 * have two each: a loose one that leaves the ids open and looks at the texts, and a strict one
 * that wants the ids as text too. Both spread the same set of text fields, so a field added there
 * counts for both.
 */
import {
  anything,
  isNumber,
  isText,
  oneOf,
  optional,
  recordWith,
} from '../../support/values/checked.ts';

// The records that the page stores. Where a column takes only some texts, its table refuses the others.

const maybeText = optional(isText);
const maybeNumber = optional(isNumber);

const conversationTexts = { agentRole: maybeText, title: maybeText };
export const hasConversationTexts = recordWith({
  id: anything,
  solutionId: anything,
  ...conversationTexts,
});
export const isConversation = recordWith({ id: isText, solutionId: isText, ...conversationTexts });

const messageTexts = {
  content: maybeText,
  agentRole: maybeText,
  sources: maybeText,
  cutOff: maybeText,
};
export const hasMessageTexts = recordWith({
  id: anything,
  conversationId: anything,
  role: anything,
  ...messageTexts,
});
/**
 * The strict form also limits the role to three values, which the loose one leaves open.
 */
export const isMessage = recordWith({
  id: isText,
  conversationId: isText,
  role: oneOf('user', 'assistant', 'system'),
  ...messageTexts,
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

/**
 * The due date has to be text, but its format isn't checked here.
 */
export const isTask = recordWith({
  id: isText,
  solutionId: isText,
  type: isText,
  title: isText,
  priority: maybeText,
  dueDate: maybeText,
  relatedConversationId: maybeText,
});

/** Its owner passes over values that don't fit. */
export const isTaskUpdate = recordWith({ status: anything, title: anything, priority: anything });

/**
 * Metadata passes in whatever form it comes, so whoever stores it has to cope with that.
 */
export const isUsageEvent = recordWith({
  eventType: isText,
  solutionId: maybeText,
  agentRole: maybeText,
  toolId: maybeText,
  tabId: maybeText,
  metadata: anything,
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

/**
 * As with a task's due date, the expiry is checked as text and not as a time.
 */
export const isCacheEntry = recordWith({
  cacheKey: isText,
  solutionId: isText,
  contentJson: isText,
  priority: maybeNumber,
  expiresAt: maybeText,
});
