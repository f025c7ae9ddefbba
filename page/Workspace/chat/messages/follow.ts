import { useLayoutEffect, useRef, type RefObject } from 'react';

export const NEAR_BOTTOM_PX = 60;

/** Whether the end is in view, or nearly so. */
export const isNearBottom = (region: Element | null, margin = NEAR_BOTTOM_PX): boolean =>
  !region || region.scrollHeight - region.scrollTop - region.clientHeight < margin;

/**
 * Keeps the end of a growing list in view, until the user scrolls away from it. `list` is what grows
 * within the region that scrolls.
 */
export function useFollowEnd(
  list: RefObject<HTMLElement | null>,
): RefObject<HTMLDivElement | null> {
  const region = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const element = region.current;
    if (!element || !list.current) return undefined;
    let following = true;
    let top = 0;
    const scrolled = () => {
      // Only the user moves upwards; what grows below leaves the position as it is.
      following = isNearBottom(element) || (following && element.scrollTop >= top);
      top = element.scrollTop;
    };
    const keepEnd = () => {
      if (following) element.scrollTop = element.scrollHeight;
    };
    const sizes = new ResizeObserver(keepEnd);
    sizes.observe(list.current);
    // The composer grows and takes room from the list.
    sizes.observe(element);
    element.addEventListener('scroll', scrolled, { passive: true });
    keepEnd();
    return () => {
      sizes.disconnect();
      element.removeEventListener('scroll', scrolled);
    };
  }, [list]);
  return region;
}
