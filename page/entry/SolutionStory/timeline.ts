import type { CSSProperties } from 'react';
import { clamp } from '#page/ui/format/index.ts';

// Everything in the story depends on the scroll position alone: scrolling back takes it back.

/** How far `t` has come on its way from `a` to `b`: 0 to 1. */
export const rangeProgress = (t: number, a: number, b: number): number =>
  clamp((t - a) / (b - a), 0, 1);

export const easeOutCubic = (t: number): number => 1 - (1 - t) ** 3;

export const countUp = (n: number, t: number): number => Math.round(n * easeOutCubic(t));

/** Appears while it rises into its place. */
export const rising = (shown: number, distance: number, risen = shown): CSSProperties => ({
  opacity: shown,
  translate: `0 ${(1 - risen) * distance}px`,
});

/** Appears while it comes in from the right. */
export const slidingIn = (shown: number, distance: number, come = shown): CSSProperties => ({
  opacity: shown,
  translate: `${(1 - come) * distance}px`,
});

/** Grows from a part of its size. */
export const growing = (from: number, t: number): string =>
  `${from + easeOutCubic(t) * (1 - from)}`;
