import { BOTTOM, heightOf, MARGIN, text, TOP, WIDTH, type Mark, type Slide } from './marks.ts';

/** Slides that fill from the top. */
export interface Pages {
  slides: Slide[];
  fits: (height: number) => boolean;
  begin: (title?: string) => void;
  add: (height: number, draw: (y: number) => Mark[]) => void;
}

export function pagesFrom(title: string): Pages {
  const slides: Slide[] = [];
  let y = BOTTOM;
  const begin = (wanted = title): void => {
    const heading = text(MARGIN, 72, wanted, WIDTH - 2 * MARGIN, 36, { strong: true });
    slides.push(wanted ? [heading] : []);
    y = wanted ? Math.max(TOP, heading.y + heightOf(heading) + 20) : MARGIN;
  };
  return {
    slides,
    begin,
    fits: (height) => slides.length > 0 && y + height <= BOTTOM,
    add(height, draw) {
      slides.at(-1)!.push(...draw(y));
      y += height;
    },
  };
}
