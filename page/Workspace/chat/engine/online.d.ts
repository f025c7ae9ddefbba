import type { Asked } from './query.ts';
/** Has the service answer, and stores what came of it. */
export declare function answerOnline(asked: Asked, asker?: AbortSignal): Promise<void>;
