import type { OfflineAnswer } from '#bridge/inference.ts';
import type { Asked } from './query.ts';
/** What this computer can say by itself. */
export declare const answerOffline: (question: string, solutionId: string) => Promise<OfflineAnswer>;
/** Answers without asking the service. */
export declare function answerHere(asked: Asked): Promise<void>;
