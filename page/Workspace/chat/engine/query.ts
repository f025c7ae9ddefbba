import type { BillingContext } from '#page/session/solution-store.ts';
import type { AgentDescriptor } from '#page/service/agents.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import type { ChatAttachment } from '../stores/records.ts';
import type { RoutingDecision } from './routing/route.ts';

/** A question as the user asked it, with everything that was settled at that moment. */
export interface Asked {
  question: string;
  files: ChatAttachment[];
  solution: SolutionDefinition;
  agent: AgentDescriptor;
  decision: RoutingDecision;
  /** Where question and answer belong, whatever the user opens meanwhile. */
  conversationId: Promise<string>;
  /** What is remembered of the user, as text for the agent. */
  memory: Promise<string>;
  /** In whose name it is asked. */
  billing: BillingContext | null;
  /** The first question after a stored conversation was opened. */
  isResume: boolean;
}

/** What goes to the service. */
export interface AgentQuery {
  agent: AgentDescriptor;
  text: string;
  conversationId: string;
  memory: string;
  billing: BillingContext | null;
  isResume: boolean;
}

const filled = (fields: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => Boolean(value)));

/** What goes with the text, whichever way it takes. */
export const contextOf = ({ conversationId, memory, billing, isResume }: AgentQuery) =>
  filled({
    memory_context: memory,
    solution_id: billing?.solutionId,
    solution_role: billing?.solutionRole,
    sub_account_id: billing?.subAccountId,
    conversation_id: conversationId,
    is_resume: isResume,
  });
