import { useLayoutEffect, useRef, type RefObject } from 'react';

const NEAR_BOTTOM_PX = 60;

/** By then it has opened, if what was pressed is something that opens. */
const PRESS_MS = 150;

/** Whether the end is in view, or nearly so. */
export const isNearBottom = (region: Element | null, margin = NEAR_BOTTOM_PX): boolean =>
  !region || region.scrollHeight - region.scrollTop - region.clientHeight < margin;

/**
 * Keeps the end of a growing list in view, until the user scrolls away from it; what the user sends from up there
 * (`asked` changes) leads back. Answers the refs of the region that scrolls and of the list in it.
 */
export function useFollowEnd(asked: string | number | undefined): {
  region: RefObject<HTMLDivElement | null>;
  list: RefObject<HTMLDivElement | null>;
} {
  const region = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const following = useRef(true);
  useLayoutEffect(() => {
    if (!asked) return;
    following.current = true;
    region.current?.scrollTo({ top: region.current.scrollHeight });
  }, [asked]);
  useLayoutEffect(() => {
    const element = region.current;
    if (!element || !list.current) return undefined;
    const over = new AbortController();
    const listening = { passive: true, signal: over.signal };
    let pressedAt = -PRESS_MS;
    let top = 0;
    const keepEnd = () => {
      // What opens under the pointer stays there.
      const opens = performance.now() - pressedAt < PRESS_MS;
      if (following.current && !opens) element.scrollTop = element.scrollHeight;
    };
    element.addEventListener(
      'scroll',
      () => {
        // Only the user moves upwards; what grows below leaves the position as it is.
        following.current =
          isNearBottom(element) || (following.current && element.scrollTop >= top);
        top = element.scrollTop;
      },
      listening,
    );
    element.addEventListener(
      'click',
      () => {
        pressedAt = performance.now();
      },
      listening,
    );
    const sizes = new ResizeObserver(keepEnd);
    sizes.observe(list.current);
    // The composer grows and takes room from the list.
    sizes.observe(element);
    keepEnd();
    return () => {
      sizes.disconnect();
      over.abort();
    };
  }, []);
  return { region, list };
}
