/** How the socket for workflow events comes back after it was closed. */
export const EVENTS_RECONNECT_LIMIT = 5;
export const EVENTS_RECONNECT_BASE_MS = 1000;
export const EVENTS_RECONNECT_CAP_MS = 30_000;

/** The service refused this user or token: asking again would change nothing. */
export const EVENTS_FINAL_CLOSE_CODES: readonly number[] = [1008, 4001, 4003];

/** The wait before reconnect number `attempt`, counted from 0 since the last successful opening. */
export const eventsReconnectDelay = (attempt: number): number =>
  Math.min(EVENTS_RECONNECT_BASE_MS * 2 ** attempt, EVENTS_RECONNECT_CAP_MS);
