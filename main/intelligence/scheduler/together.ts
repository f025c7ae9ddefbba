/** What belongs together, such as the files of one copy, comes within so long of each other. */
const QUIET_MS = 1500;
/** Of a long copy the user hears before its end. */
const LATEST_MS = 20_000;

/** Collects what comes together, and hands it on in one piece. */
export function together<Item>(run: (items: Item[]) => void) {
  let waiting: Item[] = [];
  let since = 0;
  let timer: NodeJS.Timeout | undefined;
  return {
    add: (item: Item): void => {
      if (waiting.length === 0) since = Date.now();
      waiting.push(item);
      clearTimeout(timer);
      const left = Math.max(0, since + LATEST_MS - Date.now());
      timer = setTimeout(() => run(waiting.splice(0)), Math.min(QUIET_MS, left));
    },
    stop: (): void => {
      clearTimeout(timer);
      waiting = [];
    },
  };
}
