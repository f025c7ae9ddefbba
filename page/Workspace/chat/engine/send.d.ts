import type { AgentDescriptor } from '#page/service/agents.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import type { ChatAttachment } from '../stores/records.ts';
export interface SendOptions {
    /** A wish to stop of the asker's own; leaving the conversation or asking again stops the answer anyway. */
    signal?: AbortSignal;
    files?: ChatAttachment[];
}
/** Takes a question to its stored answer. What goes wrong stands in the answer; nothing is thrown for it. */
export declare function sendChatMessage(question: string, solution: SolutionDefinition, override?: AgentDescriptor, { signal, files }?: SendOptions): Promise<void>;
