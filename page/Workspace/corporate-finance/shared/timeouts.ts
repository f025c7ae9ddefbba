/** For requests that the service's AI answers: a report or a chapter may take minutes. */
export const AI_TIMEOUT_MS = 10 * 60_000;
