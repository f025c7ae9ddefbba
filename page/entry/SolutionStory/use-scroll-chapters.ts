/*
 * Follows the window's scrolling through a list of elements and hands out, by id, how far each has
 * passed and whether it is in view, along with the active one. Callers attach the refs from
 * `registerChapter`; one effect then measures on scroll, the other watches with an
 * `IntersectionObserver`. The observer takes up its elements once, on mounting, so they have to be
 * attached by then.
 */
import { createRef, useEffect, useState, type RefObject } from 'react';
import { clamp } from '#page/ui/format/index.ts';

/** From 0, before a chapter comes into view from below, to 1, when it has left at the top. */
export const chapterProgress = (top: number, height: number, viewport: number): number =>
  height === 0 ? 0 : clamp((viewport - top) / (viewport + height), 0, 1);

const storyProgress = (): number => {
  const way = document.documentElement.scrollHeight - innerHeight;
  return way > 0 ? clamp(scrollY / way, 0, 1) : 0;
};

const calm = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches;

/** Tells chapters that stand one below the other how far the window has been scrolled through each. */
export function useScrollChapters(ids: readonly string[]) {
  // Built on the first render only: later changes to `ids` have no effect, and the stable map
  // keeps both effects from running again.
  const [refs] = useState(() => new Map(ids.map((id) => [id, createRef<HTMLElement>()])));
  const [scrolled, setScrolled] = useState({ chapters: new Map<string, number>(), story: 0 });
  const [visible, setVisible] = useState<ReadonlySet<string>>(new Set());
  const [activeChapterId, setActive] = useState(ids[0]);

  useEffect(() => {
    let frame = 0;
    const measure = (): void => {
      frame = 0;
      const chapters = new Map<string, number>();
      for (const [id, { current }] of refs) {
        if (!current) continue;
        const { top, height } = current.getBoundingClientRect();
        chapters.set(id, chapterProgress(top, height, innerHeight));
      }
      setScrolled({ chapters, story: storyProgress() });
    };
    const scroll = (): void => {
      // Scroll events within one frame share one measurement; `measure` sets `frame` back to 0 so
      // that the next event can ask again.
      frame ||= requestAnimationFrame(measure);
    };
    measure();
    addEventListener('scroll', scroll, { passive: true });
    return () => {
      removeEventListener('scroll', scroll);
      cancelAnimationFrame(frame);
    };
  }, [refs]);

  useEffect(() => {
    // The observer reports just the elements whose state changed, so this set remembers the rest.
    const seen = new Set<string>();
    const view = new IntersectionObserver(
      (reports) => {
        for (const { target, isIntersecting } of reports) {
          // A watched element needs a `data-scrolly-id` equal to its id in `refs`.
          const id = (target as HTMLElement).dataset['scrollyId']!;
          if (isIntersecting) seen.add(id);
          else seen.delete(id);
        }
        setVisible(new Set(seen));
        // Map keys keep the order of `ids`, so the first visible chapter wins; when none is
        // visible the last active one stays.
        const first = [...refs.keys()].find((id) => seen.has(id));
        if (first) setActive(first);
      },
      { threshold: [0, 0.25, 0.5, 0.75, 1], rootMargin: '-10% 0px -10% 0px' },
    );
    for (const { current } of refs.values()) if (current) view.observe(current);
    return () => view.disconnect();
  }, [refs]);

  return {
    activeChapterId,
    globalProgress: scrolled.story,
    chapter: (id: string) => ({
      progress: scrolled.chapters.get(id) ?? 0,
      visible: visible.has(id),
    }),
    registerChapter: (id: string): RefObject<HTMLElement | null> => refs.get(id)!,
    scrollTo: (id: string): void =>
      refs.get(id)?.current?.scrollIntoView({ behavior: calm() ? 'instant' : 'smooth' }),
  };
}
