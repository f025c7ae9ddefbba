import { startTransition, useMemo, useState } from 'react';
import { whenSeen } from './when-seen.ts';

const FIRST = 100;
/** Few enough to be laid out within one frame. */
const STEP = 25;

/** A long list is drawn in steps: give `moreRef` to an element behind it, and it grows as that one comes into view. */
export function useGrowingList<Item>(items: Item[]) {
  const [count, setCount] = useState(FIRST);
  const moreRef = useMemo(
    () => whenSeen(() => startTransition(() => setCount(count + STEP))),
    [count],
  );
  const more = items.length > count;
  return { shown: more ? items.slice(0, count) : items, moreRef: more ? moreRef : undefined };
}
