import type { AgentDescriptor } from '#page/service/agents.ts';
/** The agent's open socket, or a new one that is still opening. */
export declare function socketOf(agent: AgentDescriptor): WebSocket;
/** Closes a socket that can't be trusted any more. */
export declare function dropSocket(agent: AgentDescriptor, socket: WebSocket): void;
