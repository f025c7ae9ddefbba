import type { AgentDescriptor } from '#page/service/agents.ts';
import type { ChatAttachment } from '../stores/records.ts';
/** Has the files read by the service, one after another; what came of each is told to the agent. */
export declare function uploadAttachmentsForRecognition(files: ChatAttachment[], agent: AgentDescriptor, signal: AbortSignal): Promise<string[]>;
