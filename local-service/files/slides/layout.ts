import { readDeck, type Block } from './markdown.ts';

export const WIDTH = 1280;
export const HEIGHT = 720;
const MARGIN = 80;
const TOP = 168;
const BOTTOM = HEIGHT - 72;

export type Tone = 'fg' | 'muted' | 'faint' | 'accent' | 'line' | 'field';

/** What painters draw: boxes and lines of text, `y` being the top of the first line. */
export type Mark =
  | { kind: 'box'; x: number; y: number; width: number; height: number; tone: Tone }
  | {
      kind: 'text';
      x: number;
      y: number;
      width: number;
      lines: string[];
      size: number;
      leading: number;
      tone: Tone;
      strong?: boolean;
      mono?: boolean;
    };

export type Slide = Mark[];

/** Painters also draw on sheets that are no slides. */
export type Size = [width: number, height: number];
export const SLIDE_SIZE: Size = [WIDTH, HEIGHT];

/** About as wide as the letters of the usual sans-serif fonts, in sizes. */
const letterWidth = (letter: string) => {
  if (letter > '\u2E7F') return 1;
  if (/[MW@%—…]/.test(letter)) return 0.9;
  if (/[A-Z0-9]/.test(letter)) return 0.62;
  return /[ilIj.,:;'|!() ]/.test(letter) ? 0.34 : 0.56;
};

export const textWidth = (text: string, size: number): number =>
  Array.from(text).reduce((sum, letter) => sum + letterWidth(letter), 0) * size;

const CLOSING = /[，。；：、？！）」』”’%]/;

/** No font has a glyph for a tab: it is drawn as a box. */
const TAB_STOP = 4;
const blanksToStop = (used: number, size: number) => {
  const stop = TAB_STOP * size;
  return ' '.repeat(Math.max(1, Math.round((stop - (used % stop)) / textWidth(' ', size))));
};

/** Words stay whole, but for those that no line can hold. Accents stay with their letter, and so do parts of emoji. */
const partsOf = (text: string, width: number, size: number) =>
  (text.match(/(?:[!-~]+ ?|.)\p{M}*/gu) ?? []).flatMap((part) =>
    textWidth(part, size) > width ? (part.match(/.\p{M}*/gu) ?? []) : part,
  );

export function wrap(text: string, width: number, size: number): string[] {
  const lines: string[] = [];
  for (const paragraph of text.split('\n')) {
    let line = '';
    let used = 0;
    for (const part of partsOf(paragraph, width, size)) {
      const word = part === '\t' ? blanksToStop(used, size) : part;
      const wide = textWidth(word, size);
      if (line && used + wide > width && !CLOSING.test(word)) {
        lines.push(line.trimEnd());
        [line, used] = ['', 0];
        if (!word.trim()) continue;
      }
      line += word;
      used += wide;
    }
    lines.push(line);
  }
  return lines;
}

/** Lays a report out on slides; what doesn't fit goes on to the next one. */
export function layOut(markdown: string): Slide[] {
  const { title, subtitle, pages } = readDeck(markdown);
  const slides: Slide[] = title ? [cover(title, subtitle)] : [];
  for (const blocks of pages) {
    const [first, ...rest] = blocks;
    const heading = first?.kind === 'heading' ? first.text : '';
    slides.push(...flow(heading, heading ? rest : blocks));
  }
  if (slides.length === 0) slides.push(cover('空白文档', ''));
  for (const [i, slide] of slides.entries()) slide.push(...footer(title, i + 1, slides.length));
  return slides;
}

const text = (
  x: number,
  y: number,
  content: string,
  width: number,
  size: number,
  more: Partial<Mark> = {},
) =>
  ({
    kind: 'text',
    x,
    y,
    width,
    lines: wrap(content, width, size),
    size,
    leading: Math.round(size * 1.5),
    tone: 'fg',
    ...more,
  }) as Extract<Mark, { kind: 'text' }>;

const heightOf = ({ lines, leading }: Extract<Mark, { kind: 'text' }>) => lines.length * leading;

function cover(title: string, subtitle: string): Slide {
  const heading = text(MARGIN, 0, title, WIDTH - 2 * MARGIN, 56, { strong: true, leading: 72 });
  heading.y = HEIGHT / 2 - heightOf(heading) + 8;
  return [
    { kind: 'box', x: MARGIN, y: heading.y - 36, width: 72, height: 6, tone: 'accent' },
    heading,
    text(MARGIN, HEIGHT / 2 + 28, subtitle, WIDTH - 2 * MARGIN, 26, { tone: 'muted' }),
  ];
}

const footer = (title: string, page: number, pages: number): Slide => [
  text(MARGIN, HEIGHT - 48, title, 900, 14, { tone: 'faint' }),
  text(WIDTH - MARGIN - 60, HEIGHT - 48, `${page} / ${pages}`, 80, 14, { tone: 'faint' }),
];

/** Few words are written larger. */
const readingSize = (blocks: Block[]) => {
  const lines = blocks.map((block) => (block.kind === 'list' ? block.items.length : 1));
  const fitsLarge = blocks.every(({ kind }) => kind !== 'table' && kind !== 'code');
  return fitsLarge && lines.reduce((a, b) => a + b, 0) <= 8 ? 28 : 22;
};

function flow(title: string, blocks: Block[]): Slide[] {
  const size = readingSize(blocks);
  const slides: Slide[] = [];
  let y = BOTTOM;
  /** Makes room, on a new slide when this one is full. */
  const place = (height: number, draw: (y: number) => Mark[]) => {
    if (slides.length === 0 || y + height > BOTTOM) {
      const heading = title && (slides.length > 0 ? `${title}（续）` : title);
      slides.push(
        heading ? [text(MARGIN, 72, heading, WIDTH - 2 * MARGIN, 36, { strong: true })] : [],
      );
      y = heading ? TOP : MARGIN;
    }
    slides.at(-1)!.push(...draw(y));
    y += height;
  };
  const write = (
    content: string,
    letters: number,
    indent = 0,
    more: Partial<Mark> = {},
    mark = '',
  ) => {
    const whole = text(MARGIN + indent, 0, content, WIDTH - 2 * MARGIN - indent, letters, more);
    for (const [i, line] of whole.lines.entries()) {
      place(whole.leading, (at) => [
        ...(mark && i === 0
          ? [text(MARGIN + indent - 32, at, mark, 32, letters, { tone: 'accent' })]
          : []),
        { ...whole, y: at, lines: [line] },
      ]);
    }
  };
  if (blocks.length === 0) place(0, () => []);
  for (const block of blocks) {
    if (block.kind === 'heading') write(block.text, size + 2, 0, { strong: true });
    else if (block.kind === 'text') write(block.text, size);
    else if (block.kind === 'quote') write(block.text, size, 24, { tone: 'muted' });
    else if (block.kind === 'code') {
      for (const line of block.lines)
        write(line || ' ', 16, 16, { mono: true, tone: 'muted', leading: 24 });
    } else if (block.kind === 'list') {
      for (const { mark, depth, text: item } of block.items)
        write(item, size, 32 + depth * 32, {}, mark);
    } else drawTable(block.rows, place);
    y += 16;
  }
  return slides;
}

function drawTable(
  rows: string[][],
  place: (height: number, draw: (y: number) => Mark[]) => void,
): void {
  const size = 18;
  const columns = Math.max(...rows.map((row) => row.length));
  // Columns share the width by their longest cell, within reason.
  const needs = Array.from({ length: columns }, (_, i) =>
    Math.min(30, Math.max(6, ...rows.map((row) => (row[i] ?? '').length))),
  );
  const unit = (WIDTH - 2 * MARGIN) / needs.reduce((a, b) => a + b, 0);
  for (const [i, row] of rows.entries()) {
    let x = MARGIN;
    const texts = needs.map((need, column) => {
      const cell = text(
        x,
        0,
        row[column] ?? '',
        need * unit - 16,
        size,
        i === 0 ? { tone: 'muted' } : {},
      );
      x += need * unit;
      return cell;
    });
    const height = Math.max(...texts.map(heightOf)) + 14;
    place(height, (y) => [
      ...texts.map((cell) => ({ ...cell, y: y + 6 })),
      {
        kind: 'box',
        x: MARGIN,
        y: y + height - 1,
        width: WIDTH - 2 * MARGIN,
        height: 1,
        tone: 'line',
      },
    ]);
  }
}
