/** What belongs together, such as the files of one copy, comes within so long of each other. */
const QUIET_MS = 1500;
/** Of a long copy or a scanner's pages the user hears before their end, but no more often than this. */
const APART_MS = 20_000;

/** Collects what comes together, and hands it on in one piece. */
export function together<Item>(run: (items: Item[]) => void) {
  let waiting: Item[] = [];
  let since = 0;
  let lastRun = -Infinity;
  let timer: NodeJS.Timeout | undefined;
  const handOn = (): void => {
    lastRun = performance.now();
    run(waiting.splice(0));
  };
  return {
    add: (item: Item): void => {
      const now = performance.now();
      if (waiting.length === 0) since = now;
      waiting.push(item);
      const due = Math.max(Math.min(now + QUIET_MS, since + APART_MS), lastRun + APART_MS);
      clearTimeout(timer);
      timer = setTimeout(handOn, due - now);
    },
    stop: (): void => {
      clearTimeout(timer);
      waiting = [];
    },
  };
}
