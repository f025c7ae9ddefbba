/** Ends the commands that still run when the program quits. */
export const stopping = new AbortController();
