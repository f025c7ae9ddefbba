/** How fast answers come. */
export interface Pace {
  chunksPerSecond: number;
  /** Characters in a chunk, on average. */
  chunkLength: number;
  /** Answers are filled up to this many characters. */
  answerLength?: number;
}

/** About what a person can just follow. */
export const DEFAULT_PACE: Pace = { chunksPerSecond: 40, chunkLength: 5 };

/** By how much a pause is to be stretched: 1 at the usual pace, less at a faster one. */
export const slowness = (pace: Pace) => DEFAULT_PACE.chunksPerSecond / pace.chunksPerSecond;
