import { useLayoutEffect, useRef, type RefObject } from 'react';

const NEAR_BOTTOM_PX = 60;

/** By then it has opened, if what was pressed is something that opens. */
const PRESS_MS = 150;

/** So long a turn of the wheel or a key still moves the view. */
const TURN_MS = 300;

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
    const listen = (names: string, listener: (event: PointerEvent) => void) => {
      for (const name of names.split(' ')) {
        const options = { passive: true, signal: over.signal };
        element.addEventListener(name, listener as (event: Event) => void, options);
      }
    };
    let openedAt = -PRESS_MS;
    /** The last turn, until what it moves has been seen. */
    let turn: object | undefined;
    let grown = false;
    let held = false;
    let changed = false;
    let top = 0;
    const keepEnd = () => {
      // It would hold back whoever is on the way up.
      grown = turn !== undefined;
      // What opens under the pointer stays there.
      if (!grown && following.current && performance.now() - openedAt >= PRESS_MS)
        element.scrollTop = element.scrollHeight;
    };
    listen('scroll', () => {
      const up = element.scrollTop < top;
      const byUser = held || turn !== undefined || !changed;
      if (isNearBottom(element)) following.current = true;
      else if (up && byUser) following.current = false;
      // What was shorter for a moment has pushed the view up.
      else if (up) keepEnd();
      top = element.scrollTop;
      changed = false;
    });
    listen('wheel touchmove keydown', () => {
      const thisTurn = (turn = {});
      const end = () => {
        if (turn !== thisTurn) return;
        turn = undefined;
        if (grown) keepEnd();
      };
      // On a busy machine the view moves later: with the next frame, before this is called.
      setTimeout(() => requestAnimationFrame(end), TURN_MS);
    });
    // Holds the scroll bar, or selects text; not every release is told.
    listen('pointerdown pointermove pointerup', ({ buttons }) => (held = buttons > 0));
    listen('click', ({ target }) => {
      if ((target as Element).closest('[aria-expanded]')) openedAt = performance.now();
    });
    const changes = new MutationObserver(() => (changed = true));
    changes.observe(list.current, { childList: true, subtree: true, attributes: true });
    const sizes = new ResizeObserver(() => {
      changed = true;
      keepEnd();
    });
    sizes.observe(list.current);
    // The composer grows and takes room from the list.
    sizes.observe(element);
    keepEnd();
    return () => {
      sizes.disconnect();
      changes.disconnect();
      over.abort();
    };
  }, []);
  return { region, list };
}
