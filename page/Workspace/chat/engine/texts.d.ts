import type { OfflineAnswer } from '#bridge/inference.ts';
import type { RoutingDecision } from './routing/route.ts';
/** Says at the top of an answer who took the question over, and as what. */
export declare function introOf({ autoRouted, domainIntent }: RoutingDecision, role: string): string;
export declare const withInstruction: (question: string, instruction: string | undefined) => string;
export declare const withFiles: (question: string, blocks: string[]) => string;
export declare const SIGN_IN_EXPIRED: string;
export declare const failedText: (role: string, reason: string) => string;
export declare const offlineText: ({ source, text, suggestOnline }: OfflineAnswer) => string;
