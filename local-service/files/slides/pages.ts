/*
 * Stacks blocks of marks down each slide through one shared `y`. `begin` opens a slide and sets
 * `y` below its heading, `fits` tests against BOTTOM, and `add` draws and moves on, untested; it
 * needs a slide begun before.
 */
import { BOTTOM, heightOf, MARGIN, text, TOP, WIDTH, type Mark, type Slide } from './marks.ts';

/** Slides that fill from the top. */
export interface Pages {
  slides: Slide[];
  fits: (height: number) => boolean;
  begin: (title: string) => void;
  add: (height: number, draw: (y: number) => Mark[]) => void;
}

export function emptyPages(): Pages {
  const slides: Slide[] = [];
  let y = BOTTOM;
  return {
    slides,
    begin(title) {
      const heading = text(MARGIN, 72, title, WIDTH - 2 * MARGIN, 36, { strong: true });
      slides.push(title ? [heading] : []);
      y = title ? Math.max(TOP, heading.y + heightOf(heading) + 20) : MARGIN;
    },
    fits: (height) => slides.length > 0 && y + height <= BOTTOM,
    add(height, draw) {
      slides.at(-1)!.push(...draw(y));
      y += height;
    },
  };
}
