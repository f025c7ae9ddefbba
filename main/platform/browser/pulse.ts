/** How often the page is asked for a sign of life, and how many in a row it may leave out. */
const PULSE_MS = 5000;
const MOST_MISSED = 4;

/**
 * A page that hangs can't be closed: the browser waits for its answer as long as we are connected to it. `onHanging`
 * is awaited before it is called again.
 */
export function watchPulse(beat: () => Promise<unknown>, onHanging: () => Promise<void>): void {
  let missed = 0;
  let answered = true;
  let telling = false;
  const look = async (): Promise<void> => {
    if (telling) return;
    missed = answered ? 0 : missed + 1;
    if (missed >= MOST_MISSED) {
      telling = true;
      await onHanging();
      telling = false;
      missed = 0;
    } else if (answered) {
      answered = false;
      await beat().catch(() => {});
      answered = true;
    }
  };
  setInterval(() => void look(), PULSE_MS).unref();
}
