import { type Answer } from '../answer.ts';
import { type AgentQuery } from '../query.ts';
/** The service doesn't know the user any more, even after the token was renewed. */
export declare class SignInExpired extends Error {
    constructor();
}
/** Asks the agent over HTTP and writes the answer. */
export declare function streamViaHttp(query: AgentQuery, answer: Answer, asker: AbortSignal): Promise<void>;
