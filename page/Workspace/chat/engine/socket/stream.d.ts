import { type Answer } from '../answer.ts';
import { type AgentQuery } from '../query.ts';
/** Asks over the agent's socket and writes the answer. Fails when it isn't complete. */
export declare function streamViaAgentSocket(query: AgentQuery, answer: Answer, signal: AbortSignal): Promise<void>;
