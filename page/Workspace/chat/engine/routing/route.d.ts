import type { AgentDescriptor } from '#page/service/agents.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
export interface RoutingDecision {
    /** Absent when the solution has no agent at this position. */
    agent?: AgentDescriptor;
    /** Position in the solution's agents. */
    agentIndex: number;
    /** Another agent than the active one was chosen. */
    autoRouted: boolean;
    domainIntent?: 'interview-graph';
    /** Goes before the question. */
    domainInstruction?: string;
}
/** Chooses who answers: the active agent, unless another one fits the question clearly better. */
export declare function routeQueryToAgent(question: string, solution: SolutionDefinition, activeIndex: number): RoutingDecision;
